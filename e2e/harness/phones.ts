import type { Browser, BrowserContext, BrowserContextOptions, Page } from '@playwright/test';
import { watchForTrouble } from './watch';

export interface Phone {
  context: BrowserContext;
  page: Page;
  /** Hears of whatever goes wrong on it. */
  report: (trouble: string) => void;
  /** Made without options, so that the next journey can use it too. */
  isOrdinary: boolean;
}

/**
 * Hands out the phones of one worker. An ordinary one serves journey after journey, with a new page and nothing
 * stored: in a new browser context, the start of the app takes more than twice as much of the processor.
 */
export class Phones {
  private readonly idle: Phone[] = [];

  constructor(
    private readonly browser: Browser,
    private readonly origin: string,
  ) {}

  async take(report: Phone['report'], options: BrowserContextOptions): Promise<Phone> {
    const isOrdinary = Object.keys(options).length === 0;
    const used = isOrdinary ? this.idle.pop() : undefined;
    if (used) {
      await used.page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()));
      return Object.assign(used, { report });
    }
    const context = await this.browser.newContext({
      baseURL: this.origin,
      viewport: { width: 390, height: 844 },
      locale: 'en-US',
      ...options,
    });
    await watchForTrouble(context, this.origin, (trouble) => phone.report(trouble));
    const phone: Phone = { context, page: await context.newPage(), report, isOrdinary };
    return phone;
  }

  async giveBack(phone: Phone): Promise<void> {
    if (phone.isOrdinary && (await this.renew(phone))) this.idle.push(phone);
    else await phone.context.close();
  }

  /** False where the journey has left something that can't be undone. */
  private async renew(phone: Phone): Promise<boolean> {
    const { context, page } = phone;
    if (context.pages().length !== 1 || new URL(page.url()).origin !== this.origin) return false;
    // Only a window that a page opens shares its process, and with it the compiled app.
    const [next] = await Promise.all([context.waitForEvent('page'), page.evaluate(() => void window.open(''))]);
    await page.close();
    phone.page = next;
    await Promise.all([context.setOffline(false), context.unrouteAll(), context.clearCookies()]);
    // A clock that was set stays so.
    return next.evaluate(() => String(Date).includes('[native code]'));
  }
}
