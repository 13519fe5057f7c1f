import { expect, type Locator } from '@playwright/test';
import { waitForSlideEnd } from './navigation';

/** Ticks every box of a page. Their captions are frames of rich text. */
export async function agreeToAll(form: Locator): Promise<void> {
  const boxes = form.getByRole('checkbox');
  await expect(boxes.first()).toBeVisible();
  await waitForSlideEnd(form.page());
  for (const box of await boxes.all()) await box.check();
}
