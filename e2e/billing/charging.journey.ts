import type { Locator, Page } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { chooseOption } from '../steps/enrollment';
import { FAILED_REQUEST, finishLate, loseAnswer } from '../steps/faults';
import { pressBrowserBack } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { openVisitHistory, tapVisit, visitRows } from '../steps/waiting-room';
import { makePayingClinic, REASONS, VISA } from './paying-clinic';

/** The provider on the billing page of Ann's finished visit. */
async function openBilling(platform: TestSwitches, openPhone: OpenPhone, { isInsured = false } = {}) {
  const practice = await makePayingClinic(platform, {
    ann: { extras: { card: VISA } },
    isInsured,
    visits: { done: { state: 'completed', patient: 'ann', visitType: 'paid' } },
  });
  const insurance = { trading_partner_id: 1, trading_partner_name: 'Acme Health', policy_number: 'A-1' };
  if (isInsured) await platform.writeDocument(practice.people.ann.healthDocumentID, { insurance });
  const page = await openPhone(practice, { as: practice.people.doc });
  // Before any price is asked for.
  if (isInsured) await practice.failNext('POST /visit_price_calculations');
  await tapVisit(visitRows(await openVisitHistory(page)));
  await openBillingFromSummary(page);
  const charges = async () => (await practice.requests()).filter(({ path }) => path.endsWith('/charge'));
  return { practice, page, billing: shownPage(page, 'BillingPage'), charges };
}

async function openBillingFromSummary(page: Page): Promise<void> {
  await shownPage(page, 'VisitSummaryPage').getByRole('button', { name: 'Billing' }).click();
  await expect(shownPage(page, 'BillingPage')).toBeVisible();
}

async function typeAmount(billing: Locator, keys: string[]): Promise<void> {
  for (const key of keys) await billing.getByRole('button', { name: key, exact: true }).click();
}

for (const [name, keys, shown, sent] of [
  ['the suggested price', [], '$49.00', '49.00'],
  ['a typed amount', ['1', '2', '3', 'Delete', '00', '5'], '$120.05', '120.05'],
] as const) {
  test(`${name} is charged once, to the cent, and can be read afterwards`, async ({ platform, openPhone }) => {
    const { practice, page, billing, charges } = await openBilling(platform, openPhone);
    await typeAmount(billing, [...keys]);
    await expect(billing.getByRole('status', { name: shown })).toBeVisible();
    await billing.getByTestId('billingCharge').dblclick();

    const success = shownPage(page, 'BillingSuccessPage');
    await expect(success).toContainText('Your patient has been charged.');
    expect(await charges()).toMatchObject([{ status: 200, body: { visit: { amount: sent, force_price: true } } }]);
    await success.getByRole('button', { name: 'Continue' }).click();
    await openBillingFromSummary(page);
    await expect(billing).toContainText(`Amount charged:${shown}`);
    await expect(billing.getByRole('button', { name: 'Charge' })).toHaveCount(0);
    expect(await practice.storedVisits()).toMatchObject([
      { state: 'paid', extras: { copay: { price: Number(sent) } } },
    ]);
  });
}

test('a visit that is not charged asks why', async ({ platform, openPhone }) => {
  const { practice, page, billing, charges } = await openBilling(platform, openPhone);
  const reasons = shownPage(page, 'BillingSkipChargingPage');
  await billing.getByRole('button', { name: 'Do not charge' }).click();
  await reasons.getByRole('button', { name: 'Cancel' }).click();
  // Everything erased is the same as nothing to charge.
  await typeAmount(billing, ['Delete']);
  await billing.getByTestId('billingCharge').click();
  await reasons.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('alert')).toBeVisible();
  await chooseOption(reasons, 'Reason for not charging:', REASONS[1] ?? '');
  await reasons.getByRole('button', { name: 'Save' }).click();

  // The way back leaves out the notice of a charge.
  await expect(shownPage(page, 'VisitSummaryPage')).toBeVisible();
  await pressBrowserBack(page);
  await reasons.getByRole('button', { name: 'Cancel' }).click();
  await expect(billing).toContainText(`Reason for no charge${REASONS[1]}`);
  expect(await charges()).toEqual([]);
  expect(await practice.storedVisits()).toMatchObject([
    { state: 'completed', extras: { reason_for_no_charge: REASONS[1] } },
  ]);
});

for (const [name, fault] of Object.entries({
  'its answer is lost': loseAnswer,
  'the server needs longer': finishLate,
})) {
  test(`a charge is sent once and told of as ever, when ${name}`, async ({ platform, openPhone, provokes }) => {
    provokes(FAILED_REQUEST);
    const { page, billing, charges } = await openBilling(platform, openPhone);
    await page.route('**/charge', fault);
    await billing.getByTestId('billingCharge').click();
    await expect(shownPage(page, 'BillingSuccessPage')).toContainText('Your patient has been charged.');
    expect(await charges()).toHaveLength(1);
  });
}

test('a patient whom another phone has just decided not to charge is not charged', async ({ platform, openPhone }) => {
  const { practice, billing, charges } = await openBilling(platform, openPhone);
  const other = await openPhone(practice, {
    as: practice.people.doc,
    // It hears of nothing.
    prepare: (page) => page.routeWebSocket(/./, () => {}),
  });
  await tapVisit(visitRows(await openVisitHistory(other)));
  await openBillingFromSummary(other);
  await billing.getByRole('button', { name: 'Do not charge' }).click();
  const reasons = shownPage(billing.page(), 'BillingSkipChargingPage');
  await chooseOption(reasons, 'Reason for not charging:', REASONS[0] ?? '');
  await reasons.getByRole('button', { name: 'Save' }).click();
  await expect(reasons).toBeHidden();

  const late = shownPage(other, 'BillingPage');
  await late.getByTestId('billingCharge').click();
  await expect(late).toContainText(`Reason for no charge${REASONS[0]}`);
  expect(await charges()).toEqual([]);
});

test('without a price nothing is charged until an amount is typed, and the price can be asked for again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const { practice, billing, charges } = await openBilling(platform, openPhone, { isInsured: true });
  const charge = billing.getByTestId('billingCharge');
  await expect(billing.getByTestId('loadFailure')).toBeVisible();
  await expect(charge).toBeDisabled();
  await typeAmount(billing, ['0']);
  await expect(charge).toBeEnabled();
  await billing.getByRole('button', { name: 'Try Again' }).click();
  await expect(billing.getByRole('status', { name: '$25.00' })).toBeVisible();

  await practice.failNext('POST /charge', { delay: 2000 });
  await charge.click();
  await expect(billing.getByRole('button', { name: '7', exact: true })).toBeDisabled();
  await expect.poll(charges).toMatchObject([{ body: { visit: { amount: '25.00' } } }]);
});

test('a visit that another phone has charged is not charged again, nor given a reason for that, and says so', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const { practice, billing } = await openBilling(platform, openPhone);
  // They hear of nothing.
  const prepare = (page: Page) => page.routeWebSocket(/./, () => {});
  const others = [1, 2].map(() => openPhone(practice, { as: practice.people.doc, prepare }));
  const [charging, skipping] = (await Promise.all(others)) as [Page, Page];
  for (const other of [charging, skipping]) {
    await tapVisit(visitRows(await openVisitHistory(other)));
    await openBillingFromSummary(other);
  }
  await billing.getByTestId('billingCharge').click();
  await expect(billing).toBeHidden();

  await shownPage(charging, 'BillingPage').getByTestId('billingCharge').click();
  await expect(charging.getByRole('alert')).toContainText('already been paid');
  await expect(shownPage(charging, 'BillingPage')).toContainText('Amount charged:$49.00');

  const reasons = shownPage(skipping, 'BillingSkipChargingPage');
  await shownPage(skipping, 'BillingPage').getByRole('button', { name: 'Do not charge' }).click();
  await chooseOption(reasons, 'Reason for not charging:', REASONS[1] ?? '');
  await reasons.getByRole('button', { name: 'Save' }).click();
  await expect(skipping.getByRole('alert')).toContainText('already been paid');
  await reasons.getByRole('button', { name: 'Cancel' }).click();
  await expect(shownPage(skipping, 'BillingPage')).toContainText('Amount charged:$49.00');
});
