import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { pressBrowserBack } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { openPrescribing, prescribeTablets } from './clinic';

const REFUSAL = { delay: 2000, status: 422, body: { error: 'Not taken.' } };

const WAYS: [string, (phone: Page) => Promise<unknown>][] = [
  ['before the answer', pressBrowserBack],
  // The way back shows again with the refusal.
  ['as it comes', (phone) => phone.getByRole('link', { name: 'Back' }).click()],
];

for (const [moment, goBack] of WAYS) {
  test(`whoever leaves a refused submission ${moment} reads whose drug was not sent, until it is`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const { practice, phone, summary, readStored } = await openPrescribing(platform, openPhone);
    const { fullName } = practice.people.ann;
    const log: string[] = [];
    phone.on('console', (message) => log.push(message.text()));
    const submit = async () => {
      await summary.getByRole('button', { name: 'Submit all prescriptions' }).click();
      await phone.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
    };
    await prescribeTablets(phone, 'Lisinopril', '5 mg');
    await expect(summary).toContainText('Dispense 60');
    await practice.failNext('POST /send_prescriptions', REFUSAL);
    const sent = phone.waitForRequest(/send_prescriptions/);
    await submit();
    await sent;
    await goBack(phone);

    const visit = shownPage(phone, 'VisitSummaryPage');
    await expect(visit).toBeVisible();
    await expect(phone.getByRole('alert')).toHaveText(new RegExp(`^${fullName}, .*: Not taken.$`));
    expect(await readStored()).toMatchObject([{ status: 'Entered' }]);
    expect(log.filter((line) => line.includes(fullName) || line.includes('Not taken'))).toEqual([]);

    await visit.getByRole('button', { name: 'ePrescribe' }).click();
    await submit();
    await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
    await expect(phone.getByRole('alert')).toHaveCount(0);
    expect(await readStored()).toMatchObject([{ status: 'eRxSent' }]);
  });
}
