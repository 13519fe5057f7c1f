import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

export const PICTURE = readFileSync('assets/practice/logo.png');

/** In the open dialog that asks where a picture comes from, takes `PICTURE` from the library. */
export async function pickFromLibrary(page: Page, name: string): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Select from library' }).click();
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: PICTURE });
}
