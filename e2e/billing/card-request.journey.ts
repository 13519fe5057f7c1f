import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { FAILED_REQUEST, UNREACHABLE } from '../steps/faults';
import { DECLINED_CARD, GOOD_CARD, giveCard, OTHER_CARD, replaceCard, SECURITY_CODE } from '../steps/payment-cards';
import { agreeAndSubmit, beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { theOnlyVisit } from '../visit-request/clinic';
import { foundIn, readStoreAndDevice, watchPhones } from '../whole-road/leaks';
import { makePayingClinic } from './paying-clinic';

async function requestUntilCard(page: Page, patient: string, visitType = 'Urgent Care'): Promise<void> {
  await beginRequest(page, { patient, visitType });
  await giveReason(page);
}

test('a visit that costs something asks for a card, which can be changed before the request is sent', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makePayingClinic(platform);
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const [card, summary] = [shownPage(page, 'CreditCardPage'), shownPage(page, 'VisitConfirmationPage')];
  await requestUntilCard(page, ann.fullName);

  for (let attempt = 0; attempt < 2; attempt++) {
    await giveCard(card, DECLINED_CARD);
    await expect(page.getByRole('alert')).toContainText('Your card was declined.');
    await expect(card.getByLabel('Card Number')).toHaveValue('');
    await expect(card.getByLabel('Expiration Date')).toHaveValue('');
  }
  await giveCard(card, GOOD_CARD);
  await expect(summary).toContainText('Ending in 4242');

  await summary.getByRole('button', { name: 'Edit: Payment Method' }).click();
  await replaceCard(card);
  await giveCard(card, OTHER_CARD);
  await expect(summary).toContainText('Ending in 4444');
  await expect(summary.getByRole('img', { name: 'Mastercard' })).toBeVisible();
  await agreeAndSubmit(page);
  await theOnlyVisit(practice, 'submitted');
});

test('a free visit asks for no card', async ({ platform, openPhone }) => {
  const practice = await makePayingClinic(platform);
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await requestUntilCard(page, ann.fullName, 'Advice');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText(ann.fullName);
});

for (const { total, asksForCard } of [
  { total: '0.0', asksForCard: false },
  { total: '12.5', asksForCard: true },
  { total: undefined, asksForCard: true },
]) {
  test(`an insured visit for which the patient pays ${total} asks for a card: ${asksForCard}`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST);
    const practice = await makePayingClinic(platform, { isInsured: true });
    const { ann } = practice.people;
    await platform.writeDocument(ann.healthDocumentID, {
      insurance: { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' },
    });
    const page = await openPhone(practice, { as: ann });
    const pricing = { success: true, total, invoice: { fixed_price: total } };
    await page.route('**/visit_price_calculations', (route) =>
      total ? route.fulfill({ json: pricing }) : route.abort(),
    );
    await requestUntilCard(page, ann.fullName);
    if (!total) await expect(page.getByRole('alert')).toContainText(UNREACHABLE);
    if (asksForCard) await giveCard(shownPage(page, 'CreditCardPage'), GOOD_CARD);
    const summary = shownPage(page, 'VisitConfirmationPage');
    await expect(summary).toContainText(asksForCard ? 'Ending in 4242' : ann.fullName);
  });
}

for (const processor of ['stripe', 'other']) {
  test(`typed card data stay where they belong with the processor "${processor}"`, async ({
    platform,
    openPhone,
    provokes,
  }) => {
    provokes(FAILED_REQUEST, /Provoked with/);
    const practice = await makePayingClinic(platform, { processor });
    const { ann } = practice.people;
    const { seen, prepare, takeStock } = watchPhones();
    let sentToPractice = '';
    const page = await openPhone(practice, {
      as: ann,
      prepare: async (phone) => {
        await prepare(phone);
        phone.on('request', (request) => {
          if (!request.url().includes('/cards/v1/')) sentToPractice += `${request.url()} ${request.postData()}`;
        });
      },
    });
    const card = shownPage(page, 'CreditCardPage');
    const secrets = [GOOD_CARD, DECLINED_CARD, '4242 4242 4242 4242', SECURITY_CODE];
    const expectNoTrace = async () => {
      await takeStock(page);
      for (const [place, record] of Object.entries({ ...seen, held: await readStoreAndDevice(page) })) {
        expect(foundIn(record, secrets), place).toEqual([]);
      }
    };
    await requestUntilCard(page, ann.fullName);
    await giveCard(card, DECLINED_CARD);
    await expect(page.getByText('declined')).toBeVisible();
    await expectNoTrace();
    await practice.failNext('POST /cards.json', { answer: 'drop' });
    await giveCard(card, GOOD_CARD);
    await expect(page.getByText('nothing was changed')).toBeVisible();
    await expectNoTrace();
    await giveCard(card, GOOD_CARD);
    await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Ending in 4242');
    await expectNoTrace();
    expect(foundIn(sentToPractice, secrets)).toEqual(
      processor === 'stripe' ? [] : [GOOD_CARD, DECLINED_CARD, SECURITY_CODE],
    );
  });
}
