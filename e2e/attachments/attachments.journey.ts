import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { PICTURE, pickFromLibrary } from '../steps/pictures';
import { shownPage } from '../steps/sign-in';
import { openWaitingVisit } from '../steps/waiting-room';

async function upload(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Upload' }).click();
  await pickFromLibrary(page, name);
}

test('a provider attaches files, zooms and opens them from the vault, and removes one', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { waiting: { state: 'submitted' } },
  });
  const page = await openPhone(practice, { as: practice.people.doc });
  const info = await openWaitingVisit(page, practice.people.ann.fullName);
  await info.getByText('Attachments').click();
  const tiles = shownPage(page, 'AttachmentsPage');
  await expect(tiles).toContainText(practice.people.ann.fullName);

  await upload(page, 'rash.png');
  await tiles.getByRole('button', { name: 'rash.png', exact: true }).click();
  const photo = page.getByRole('dialog', { name: 'rash.png' }).getByRole('img', { name: 'rash.png' });
  await expect(photo.locator('img')).toHaveJSProperty('naturalWidth', PICTURE.readUInt32BE(16));
  await photo.dblclick();
  await expect(photo.locator('[style*="scale(2.5)"]')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();

  await upload(page, 'scan.heic');
  const download = page.waitForEvent('download');
  await tiles.getByRole('button', { name: 'scan.heic', exact: true }).click();
  expect(readFileSync(await (await download).path())).toEqual(PICTURE);

  await tiles.getByRole('button', { name: 'Remove rash.png' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(tiles.getByTestId('attachment')).toHaveCount(1);
  expect(await practice.storedVisits()).toMatchObject([{ attachments: [{ filename: 'scan.heic' }] }]);
});
