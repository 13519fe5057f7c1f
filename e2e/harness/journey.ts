import { type BrowserContextOptions, test as base, expect, type Page } from '@playwright/test';
import { STORED_KEYS } from '#/core/stored-keys';
import { startPracticePlatform } from '../../practice/platform';
import { type PracticeSwitches, TestSwitches } from '../../practice/test-switches/client';
import { type Phone, Phones } from './phones';
import { fillStorage } from './storage';

export interface PhoneOptions extends BrowserContextOptions {
  /** Whose session the phone already holds. */
  as?: { token: string };
  /** The visit whose call the phone has joined before. */
  inCall?: { id: number };
  /** A link of the app's own scheme that launches the app. */
  link?: string;
  /** Runs before the app loads. */
  prepare?: (page: Page) => Promise<unknown>;
}

export type OpenPhone = (practice: PracticeSwitches, options?: PhoneOptions) => Promise<Page>;

interface Journey {
  /** What went wrong so far. Whatever the journey didn't provoke fails it at its end. */
  trouble: { seen: string[]; provoked: RegExp[] };
  /** Names console errors or error reports that the journey brings about on purpose. */
  provokes: (...patterns: RegExp[]) => void;
  /** Starts the app on a phone of its own, set to the practice. Call it once for each person. */
  openPhone: OpenPhone;
}

/** Where the browser opens a link of the app's own scheme. */
export function addressOf(link: string): string {
  return `/?link=${encodeURIComponent(link)}`;
}

export const test = base.extend<Journey, { platform: TestSwitches; phones: Phones }>({
  platform: [
    async ({ playwright: _ }, use) => {
      const platform = await startPracticePlatform({ port: 0, webRoot: process.env.WEB_ROOT });
      await use(new TestSwitches(platform.origin));
      await platform.close();
    },
    { scope: 'worker' },
  ],

  phones: [async ({ browser, platform: { origin } }, use) => use(new Phones(browser, origin)), { scope: 'worker' }],

  trouble: async ({ platform: _ }, use) => {
    const seen: string[] = [];
    const provoked: RegExp[] = [];
    await use({ seen, provoked });
    const unprovoked = seen.filter((line) => !provoked.some((pattern) => pattern.test(line)));
    expect(unprovoked, 'trouble that the journey did not provoke').toEqual([]);
  },

  provokes: ({ trouble }, use) => use((...patterns) => trouble.provoked.push(...patterns)),

  openPhone: async ({ phones, platform: { origin }, trouble }, use, testInfo) => {
    const taken: Phone[] = [];
    const practices = new Set<PracticeSwitches>();

    await use(async (practice, { as, inCall, link, prepare, ...options } = {}) => {
      const phone = await phones.take((line) => trouble.seen.push(line), options);
      taken.push(phone);
      practices.add(practice);

      const { context, page } = phone;
      await context.setExtraHTTPHeaders(practice.headers);
      await fillStorage(page, origin, {
        [STORED_KEYS.practiceOverride]: practice.handle,
        ...(as && { [STORED_KEYS.sessionToken]: as.token }),
        ...(inCall && { [STORED_KEYS.joinedCall]: JSON.stringify({ joinedVisitID: inCall.id }) }),
      });
      await prepare?.(page);
      await page.goto(link ? addressOf(link) : '/');
      return page;
    });

    const hasFailed = testInfo.status !== testInfo.expectedStatus;
    const putAway = async (phone: Phone, index: number) => {
      if (!hasFailed) return phones.giveBack(phone);
      const path = testInfo.outputPath(`phone-${index + 1}.png`);
      await phone.context.pages()[0]?.screenshot({ path });
      await testInfo.attach('screen', { path });
      await phone.context.close();
    };
    await Promise.all(taken.map(putAway));
    // The app catches errors while drawing and only reports them.
    for (const practice of practices) {
      for (const report of await practice.errorReports()) trouble.seen.push(`error report: ${JSON.stringify(report)}`);
    }
  },
});

export { expect };
