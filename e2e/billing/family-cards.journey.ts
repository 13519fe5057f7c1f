import { expect, test } from '../harness/journey';
import { FAILED_REQUEST } from '../steps/faults';
import { chooseFromMenu, comeToFront } from '../steps/navigation';
import { DECLINED_CARD, GOOD_CARD, giveCard, OTHER_CARD, replaceCard } from '../steps/payment-cards';
import { beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { MASTERCARD, makePayingClinic, VISA } from './paying-clinic';

test('a new card from the side menu pays for the whole family at once', async ({ platform, openPhone }) => {
  const practice = await makePayingClinic(platform, { ann: { extras: { card: VISA } } });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const card = shownPage(page, 'CreditCardPage');
  await chooseFromMenu(page, 'CreditCardPage');
  await expect(card.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4242');
  await replaceCard(card);
  await giveCard(card, OTHER_CARD);
  await expect(card.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4444');

  await page.getByRole('link', { name: 'Back' }).click();
  await beginRequest(page, { patient: kid.fullName, visitType: 'Urgent Care' });
  await giveReason(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Ending in 4444');
});

test('a card that is shown is the one that another phone has put in its place', async ({ platform, openPhone }) => {
  const practice = await makePayingClinic(platform, { ann: { extras: { card: VISA } } });
  const [first, second] = [
    await openPhone(practice, { as: practice.people.ann }),
    await openPhone(practice, { as: practice.people.ann }),
  ];
  const [shown, changed] = [shownPage(first, 'CreditCardPage'), shownPage(second, 'CreditCardPage')];
  for (const page of [first, second]) await chooseFromMenu(page, 'CreditCardPage');
  await expect(shown.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4242');
  await replaceCard(changed);
  await giveCard(changed, OTHER_CARD);
  await expect(changed.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4444');
  await comeToFront(first);
  await expect(shown.getByLabel('Card Number')).toHaveValue('xxxx xxxx xxxx 4444');
});

test("a dependent pays with the family's card, then with their own, and back", async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await makePayingClinic(platform, { ann: { extras: { card: VISA } } });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const [card, summary] = [shownPage(page, 'CreditCardPage'), shownPage(page, 'VisitConfirmationPage')];
  const family = card.getByRole('checkbox', { name: 'Use credit card ending in 4242' });
  const storedKid = async () => (await practice.storedUsers()).find(({ id }) => id === kid.id);
  const editCard = async () => {
    await summary.getByRole('button', { name: 'Edit: Payment Method' }).click();
    await replaceCard(card);
  };
  await beginRequest(page, { patient: kid.fullName, visitType: 'Urgent Care' });
  await giveReason(page);
  await expect(summary).toContainText('Ending in 4242');

  await editCard();
  await expect(family).toBeChecked();
  await family.uncheck();
  await giveCard(card, DECLINED_CARD);
  await expect(page.getByRole('alert')).toContainText('declined');
  expect((await storedKid())?.preferences).not.toHaveProperty('card_override');
  await giveCard(card, OTHER_CARD);
  await expect(summary).toContainText('Ending in 4444');
  expect(await storedKid()).toMatchObject({
    preferences: { card_override: 'none' },
    extras: { card: { last4: '4444' } },
  });

  await editCard();
  await expect(family).not.toBeChecked();
  await family.check();
  await card.getByTestId('saveCreditCard').click();
  await expect(summary).toContainText('Ending in 4242');
  expect(await storedKid()).toMatchObject({ preferences: { card_override: 'guardian' }, extras: { card: null } });
});

test("a refused card for the family leaves the dependent's own in place", async ({ platform, openPhone, provokes }) => {
  provokes(FAILED_REQUEST);
  const practice = await makePayingClinic(platform, { kid: { extras: { card: MASTERCARD } } });
  const { ann, kid } = practice.people;
  const page = await openPhone(practice, { as: ann });
  const [card, summary] = [shownPage(page, 'CreditCardPage'), shownPage(page, 'VisitConfirmationPage')];
  const storedCards = async () =>
    Object.fromEntries((await practice.storedUsers()).map(({ id, extras }) => [id, extras.card ?? null]));
  await beginRequest(page, { patient: kid.fullName, visitType: 'Urgent Care' });
  await giveReason(page);
  await summary.getByRole('button', { name: 'Edit: Payment Method' }).click();
  await replaceCard(card);
  await card.getByRole('checkbox').check();
  await giveCard(card, DECLINED_CARD);
  await expect(page.getByRole('alert')).toContainText('declined');
  expect(await storedCards()).toMatchObject({ [ann.id]: null, [kid.id]: MASTERCARD });

  // Once the card itself is saved, another try needs none typed again.
  await practice.failNext('PUT /preferences/*');
  await giveCard(card, GOOD_CARD);
  await expect(card.getByRole('checkbox', { name: 'Use credit card ending in 4242' })).toBeChecked();
  expect(await storedCards()).toMatchObject({ [ann.id]: { last4: '4242' }, [kid.id]: MASTERCARD });
  await card.getByTestId('saveCreditCard').click();
  await expect(summary).toContainText('Ending in 4242');
  expect(await storedCards()).toMatchObject({ [ann.id]: { last4: '4242' }, [kid.id]: null });
});
