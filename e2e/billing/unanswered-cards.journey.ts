import type { Page } from '@playwright/test';
import type { TestSwitches } from '../../practice/test-switches/client';
import { expect, type OpenPhone, test } from '../harness/journey';
import { answerWithHTML, FAILED_REQUEST, loseAnswer, UNREACHABLE } from '../steps/faults';
import { pressBrowserBack } from '../steps/navigation';
import { GOOD_CARD, giveCard, OTHER_CARD, replaceCard } from '../steps/payment-cards';
import { beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { MASTERCARD, makePayingClinic, VISA } from './paying-clinic';

test.beforeEach(({ provokes }) => provokes(FAILED_REQUEST));

/** On the way to a visit of Ann's child, with the form for another card than the family's open. */
async function openCardForm(platform: TestSwitches, openPhone: OpenPhone, kid = {}) {
  const practice = await makePayingClinic(platform, { ann: { extras: { card: VISA } }, kid });
  const page = await openPhone(practice, { as: practice.people.ann });
  const [card, summary] = [shownPage(page, 'CreditCardPage'), shownPage(page, 'VisitConfirmationPage')];
  await beginRequest(page, { patient: practice.people.kid.fullName, visitType: 'Urgent Care' });
  await giveReason(page);
  const editCard = async () => {
    await summary.getByRole('button', { name: 'Edit: Payment Method' }).click();
    await replaceCard(card);
  };
  await editCard();
  const storedKid = async () => (await practice.storedUsers()).find(({ id }) => id === practice.people.kid.id);
  return { practice, page, card, summary, editCard, storedKid };
}

/** For whatever changes a card, and not for what loads it. */
async function disturbChanges(page: Page, fault: typeof loseAnswer): Promise<void> {
  for (const path of ['**/cards.json', '**/cards/*', '**/preferences/*'])
    await page.route(path, (route) => (route.request().method() === 'GET' ? route.fallback() : fault(route)));
}

for (const [name, fault] of [
  ['no answer', loseAnswer],
  ['a page in place of each answer', (route) => route.fetch().then(() => answerWithHTML(route))],
] satisfies [string, typeof loseAnswer][]) {
  test(`a child's own card, and then the family's again, with ${name}`, async ({ platform, openPhone }) => {
    const { page, card, summary, editCard, storedKid } = await openCardForm(platform, openPhone);
    const family = card.getByRole('checkbox', { name: 'Use credit card ending in 4242' });
    await disturbChanges(page, fault);
    await family.uncheck();
    await giveCard(card, OTHER_CARD);
    await expect(summary).toContainText('Ending in 4444');
    expect(await storedKid()).toMatchObject({ preferences: { card_override: 'none' } });

    await editCard();
    await family.check();
    await card.getByTestId('saveCreditCard').click();
    await expect(summary).toContainText('Ending in 4242');
    expect(await storedKid()).toMatchObject({ preferences: { card_override: 'guardian' }, extras: { card: null } });
  });
}

test('no card is shown and agreed to while another is being saved, nor while nobody knows', async ({
  platform,
  openPhone,
}) => {
  const kid = { extras: { card: MASTERCARD }, preferences: { card_override: 'none' } };
  const { practice, page, card, summary, editCard } = await openCardForm(platform, openPhone, kid);
  await practice.failNext('POST /cards.json', { delay: 3000 });
  await giveCard(card, GOOD_CARD);
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(summary.getByRole('progressbar')).toBeVisible();
  await expect(summary).not.toContainText('Ending in');
  const submit = summary.getByRole('button', { name: 'Request Visit' });
  await expect(submit).toBeDisabled();
  await expect(summary).toContainText('Ending in 4242');
  await expect(submit).toBeEnabled();

  await editCard();
  await page.route('**/cards.json', loseAnswer);
  await page.route('**/current_user?*', (route) => route.abort());
  await giveCard(card, OTHER_CARD);
  await expect(page.getByText("isn't known yet")).toBeVisible();
  await pressBrowserBack(page);
  await expect(summary).toContainText(UNREACHABLE);
  await expect(summary).not.toContainText('Ending in');
  await expect(submit).toBeDisabled();
  await page.unroute('**/current_user?*');
  await summary.getByRole('button', { name: 'Try Again' }).click();
  await expect(summary).toContainText('Ending in 4444');
  await expect(submit).toBeEnabled();
});

test("a child's own card that another device has deleted hinders no change", async ({ platform, openPhone }) => {
  const kid = { extras: { card: MASTERCARD }, preferences: { card_override: 'none' } };
  const { page, card, summary } = await openCardForm(platform, openPhone, kid);
  await page.route('**/cards/*', (route) => route.fetch().then(() => route.fallback()));
  await card.getByRole('checkbox', { name: 'Use credit card ending in 4242' }).check();
  await card.getByTestId('saveCreditCard').click();
  await expect(summary).toContainText('Ending in 4242');
});
