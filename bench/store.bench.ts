import type { Page } from '@playwright/test';
import { buildPage, withPage } from './lib/page';
import { type Figure, report } from './report';

declare function measureStore(): Promise<Figure[]>;

async function measure(page: Page) {
  await page.goto('/');
  for (const figure of await page.evaluate(() => measureStore())) report(figure);
}

void buildPage('bench/entries/store.ts').then((folder) => withPage(folder, measure));
