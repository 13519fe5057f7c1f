import type { Locator, Page } from '@playwright/test';
import { expect, test } from '../harness/journey';

/** The names of the controls that the Tab key comes to, on more than one way round. */
async function tabAround(page: Page): Promise<string[]> {
  const names = new Set<string>();
  for (let presses = 0; presses < 12; presses++) {
    await page.keyboard.press('Tab');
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
  await opener.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();

  const reached = await tabAround(page);
  expect(reached.map((name) => name.replace(/.*\n/, '')).sort()).toEqual([
    'Cancel',
    'Select from library',
    'Take a Picture',
  ]);

  await page.getByTestId('mediaLibraryModalCancel').press('Enter');
  await expect(opener).toBeFocused();
});
