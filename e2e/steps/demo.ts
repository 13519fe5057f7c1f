import { expect, type Page } from '@playwright/test';
import type { PageName } from '#/component/route-names';

/** What the demo pages publish for the developer's console. */
export interface DemoHandle {
  navigateNext(): Promise<unknown>;
  getFormData(validate?: boolean): Record<string, unknown> | Promise<Record<string, unknown>>;
}

export function demoLink(page: PageName, parameters: Record<string, string> = {}): string {
  return `ombrix://navigate?${new URLSearchParams({ flow: 'demo', page, ...parameters })}`;
}

/** On the misc demo page. */
export async function chooseDemo(page: Page, name: string): Promise<void> {
  await page.getByRole('combobox', { name: 'Component to Demo' }).click();
  await page.getByRole('option', { name, exact: true }).click();
  await expect(page.getByRole('option')).toHaveCount(0);
}
