/*
 * Edits a practice's information as its physician and reads it back. The form is reached from the
 * waiting room, and a successful save returns there, so openForm and save can alternate. Reloading
 * between the two shows that a value comes from the server and was not just kept on the phone. The
 * later tests cover two phones editing at once, a save that partly fails, and a practice that has
 * no address yet.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { chooseOption, textField } from '../steps/enrollment';
import { openMenu, waitForSlideEnd } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

const form = (page: Page) => shownPage(page, 'PracticeInfoPage');
const field = (page: Page, name: string) => textField(form(page), name);

/**
 * Begins in the waiting room and waits for it, so a call right after save also waits for that save
 * to finish. The wait for the slide at the end keeps the first typing or tap from hitting a page
 * still in motion.
 */
async function openForm(page: Page) {
  await shownPage(page, 'WaitingRoomPage').waitFor();
  await openMenu(page);
  // An exact match, because a menu entry that merely contains the word would be found too.
  await page.getByRole('navigation').getByText('Practice', { exact: true }).click();
  await form(page).waitFor();
  await waitForSlideEnd(page);
}

/**
 * Only taps the button. The caller has to wait for the waiting room or a toast before it relies on
 * the outcome.
 */
const save = (page: Page) => form(page).getByRole('button', { name: 'Update Information' }).click();

test("the owner saves the practice's information, sees it saved and changes it back", async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  // Filters by the end of the path, so requests for the practice itself count and those for its
  // address do not.
  const saves = async () =>
    (await practice.requests()).filter(({ path }) => path.endsWith(`/practices/${practice.id}`));

  await openForm(page);
  await save(page);
  await openForm(page);
  // A save with nothing changed sends nothing. The form was opened again first, so the tap has had
  // its full effect when the list is read.
  expect(await saves()).toEqual([]);

  await field(page, 'Practice Name').fill('Maple Street Family Care');
  await field(page, 'Practice Phone').fill('5035550188');
  await chooseOption(form(page), 'Practice Type', 'Pediatrics');
  await field(page, 'Address').fill('9 Mill Lane');
  await save(page);

  const expectSaved = async (name: string, street: string) => {
    await openForm(page);
    await expect(field(page, 'Practice Name')).toHaveValue(name);
    // Typed as ten digits, but the form may put brackets, spaces or dashes between the groups:
    // "(503) 555-0188" matches as well as "5035550188".
    await expect(field(page, 'Practice Phone')).toHaveValue(/503.*555.*0188/);
    await expect(field(page, 'Practice Type')).toHaveValue('Pediatrics');
    await expect(field(page, 'Address')).toHaveValue(street);
  };
  await expectSaved('Maple Street Family Care', '9 Mill Lane');
  await page.reload();
  await expectSaved('Maple Street Family Care', '9 Mill Lane');

  await field(page, 'Practice Name').fill(practice.name);
  await field(page, 'Address').fill('410 Willow Creek Road');
  await save(page);
  // Reloading straight after the tap could cut off the save, so the return to the waiting room is
  // awaited first.
  await shownPage(page, 'WaitingRoomPage').waitFor();
  await page.reload();
  await expectSaved(practice.name, '410 Willow Creek Road');
});

test("what two phones change of the practice's information is all kept", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const [first, second] = [
    await openPhone(practice, { as: practice.people.doc }),
    await openPhone(practice, { as: practice.people.doc }),
  ];
  // Both forms are filled with the old values before either phone saves. The first phone therefore
  // still holds the old name when it later saves the new telephone number.
  for (const page of [first, second]) {
    await openForm(page);
    await expect(field(page, 'Practice Name')).toHaveValue(practice.name);
  }
  await field(second, 'Practice Name').fill('Maple Street Family Care');
  await save(second);
  await shownPage(second, 'WaitingRoomPage').waitFor();
  // Only the number is changed here. If the old name on this phone were sent along, it would undo
  // what the second phone saved, and the check below would fail.
  await field(first, 'Practice Phone').fill('5035550188');
  await save(first);
  await shownPage(first, 'WaitingRoomPage').waitFor();

  await openForm(second);
  await expect(field(second, 'Practice Name')).toHaveValue('Maple Street Family Care');
  await expect(field(second, 'Practice Phone')).toHaveValue(/503.*555.*0188/);
});

test('a save that fails halfway keeps what was typed, and a change back is still sent', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/addresses/);
  const practice = await platform.makePractice({ people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openForm(page);
  await field(page, 'Practice Name').fill('A Slip');
  await field(page, 'Address').fill('9 Mill Lane');
  // Only the address request is made to fail, while the name changed in the same save travels
  // separately. The server may thus have the slip although the save was reported as failed.
  await practice.failNext('PUT /addresses/*', { status: 503, body: { errors: ['Back in a minute.'] } });
  await save(page);
  await expect(newestToast(page)).toContainText('Back in a minute');
  await expect(field(page, 'Practice Name')).toHaveValue('A Slip');

  // The name typed now equals the one the form was opened with. It still has to be sent, since
  // comparing with that first value would find no change and leave "A Slip" stored.
  await field(page, 'Practice Name').fill(practice.name);
  await save(page);
  await shownPage(page, 'WaitingRoomPage').waitFor();
  // After the reload the form shows the stored name, which tells whether the change back arrived.
  await page.reload();
  await openForm(page);
  await expect(field(page, 'Practice Name')).toHaveValue(practice.name);
});

test('a practice without an address gets its first, which can then be changed', async ({ platform, openPhone }) => {
  // Without an address there is nothing to update, so the first save has to create one, and the
  // form starts with an empty field.
  const practice = await platform.makePractice({ hasAddress: false, people: { doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  await openForm(page);
  await expect(field(page, 'Address')).toBeEmpty();
  await field(page, 'Address').fill('9 Mill Lane');
  await field(page, 'City').fill('Salem');
  await chooseOption(form(page), 'State', 'Oregon');
  // Anchored and without regard to case, so just the field labelled exactly "zip code" is filled.
  await form(page)
    .getByLabel(/^zip code$/i)
    .fill('97301');
  await save(page);

  await openForm(page);
  await expect(field(page, 'Address')).toHaveValue('9 Mill Lane');
  // The second save changes the address made by the first. The reload then shows that this change
  // reached the stored one.
  await field(page, 'Address').fill('11 Mill Lane');
  await save(page);
  await shownPage(page, 'WaitingRoomPage').waitFor();
  await page.reload();
  await openForm(page);
  await expect(field(page, 'Address')).toHaveValue('11 Mill Lane');
});
