/*
 * Checks where the keyboard's focus goes as dialogs, the side menu, lists and pages open and
 * close, and that an error message leaves the controls around it uncovered. The focus is followed
 * by real key presses, the layout by comparing the edges of elements on the screen.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { shownPage } from '../steps/sign-in';

/** The names of the controls that the Tab key comes to, on more than one way round. */
async function tabAround(page: Page): Promise<string[]> {
  // A set, since twelve presses come to the same few controls again.
  const names = new Set<string>();
  for (let presses = 0; presses < 12; presses++) {
    await page.keyboard.press('Tab');
    // Where nothing inside the body has the focus this gives an empty list at once, and the press
    // adds no name.
    for (const name of await focussed(page).allInnerTexts()) names.add(name);
  }
  return [...names];
}

const focussed = (page: Page): Locator => page.locator('body :focus');

test('the keyboard stays inside a dialog, and comes back to where it was', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, {
    as: practice.people.ann,
    link: 'ombrix://navigate?flow=account&page=UserAvatarPage',
  });
  const opener = page.getByTestId('upload');
  // `press` puts the focus on the button before it sends the key, so there is a place for the
  // focus to come back to.
  await opener.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();

  const reached = await tabAround(page);
  // Cuts off a first line that stands above the caption, if there is one. Sorting makes the result
  // the same wherever the round began.
  expect(reached.map((name) => name.replace(/.*\n/, '')).sort()).toEqual([
    'Cancel',
    'Select from library',
    'Take a Picture',
  ]);

  await page.getByTestId('mediaLibraryModalCancel').press('Enter');
  await expect(opener).toBeFocused();
});

test('the focus goes along to the next page, and Escape closes the menu and a list', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await shownPage(page, 'ChoosePatientPage').waitFor();
  const opener = page.getByRole('button', { name: 'Menu' });
  await opener.press('Enter');
  await expect(page.getByTestId('sideMenu')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('sideMenu')).toBeHidden();
  await expect(opener).toBeFocused();

  await opener.press('Enter');
  await page.getByTestId('sideMenuItem-PersonalInfoPage').press('Enter');
  await expect(page.getByRole('main')).toBeFocused();
  await expect(page).toHaveTitle(/^My Account/);
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('My Account');

  const sex = page.getByRole('combobox', { name: 'Sex' });
  await sex.press('Enter');
  await expect(page.getByRole('listbox')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toBeHidden();
});

test('an error covers neither Back and the menu nor the first field', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const link = 'ombrix://navigate?flow=account&page=MyAccountPage&areaSubMode=personal-info';
  const page = await openPhone(practice, { as: practice.people.ann, link });
  const firstName = page.getByLabel('First Name').first();
  await firstName.fill('');
  await page.getByRole('button', { name: 'Update' }).click();

  const alert = page.getByRole('alert');
  await expect(alert).toBeVisible();
  // Distances count downwards from the top of the window. An element without a box gives 0, so
  // while the alert has none, it cannot pass for being below the header.
  const bottomOf = async (place: Locator) => {
    const { y = 0, height = 0 } = (await place.boundingBox()) ?? {};
    return y + height;
  };
  const topOf = async (place: Locator) => (await place.boundingBox())?.y ?? 0;
  await expect.poll(async () => (await topOf(alert)) >= (await bottomOf(page.getByTestId('headerBar')))).toBe(true);
  await firstName.scrollIntoViewIfNeeded();
  // Allows one pixel for rounding: under an alert that ends at 96, a field at 95.5 passes and one
  // at 94 does not.
  await expect.poll(async () => (await topOf(firstName)) >= (await bottomOf(alert)) - 1).toBe(true);
});
