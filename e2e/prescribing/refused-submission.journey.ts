import type { Page } from '@playwright/test';
import type { PracticeSwitches } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, refuseOnceLeft } from '../steps/faults';
import { pressBrowserBack } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { openPrescribing, prescribeTablets } from './clinic';

type Refuse = (phone: Page, practice: PracticeSwitches) => Promise<void>;

const refuseAtOnce: Refuse = (_phone, practice) =>
  practice.failNext('POST /send_prescriptions', { status: 422, body: { error: 'Not now.' } });

const WAYS: [string, Refuse, (phone: Page) => Promise<unknown>][] = [
  [
    'before the answer',
    (phone) => refuseOnceLeft(phone, 'PrescribeSummaryPage', 'send_prescriptions'),
    pressBrowserBack,
  ],
  // The way back shows again with the refusal.
  ['as it comes', refuseAtOnce, (phone) => phone.getByRole('link', { name: 'Back' }).click()],
];

for (const [moment, refuse, goBack] of WAYS) {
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
    await refuse(phone, practice);
    const sent = phone.waitForRequest(/send_prescriptions/);
    await submit();
    await sent;
    await goBack(phone);

    const visit = shownPage(phone, 'VisitSummaryPage');
    await expect(visit).toBeVisible();
    await expect(phone.getByRole('alert')).toHaveText(new RegExp(`^${fullName}, .*: Not now.$`));
    expect(await readStored()).toMatchObject([{ status: 'Entered' }]);
    expect(log.filter((line) => line.includes(fullName) || line.includes('Not now'))).toEqual([]);

    await visit.getByRole('button', { name: 'ePrescribe' }).click();
    await submit();
    await expect(summary.getByRole('button', { name: 'Continue' })).toBeVisible();
    await expect(phone.getByRole('alert')).toHaveCount(0);
    expect(await readStored()).toMatchObject([{ status: 'eRxSent' }]);
  });
}
