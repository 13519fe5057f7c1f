import { inspect } from 'node:util';
import { expect, type Page } from '@playwright/test';
import { signOut } from '../steps/sign-in';
import { findRunningApp } from './running-app';

const TOKEN_FIELD = /"(\w*token|notification_channel)":"([^"]+)"/g;

interface LeakSearch {
  secrets: string[];
  /** May stand in error reports and recorded actions alone. */
  clinicalTexts: string[];
  /** A page that the analytics must have told of. */
  visitedPage: string;
  /** The fields in which the phones must have been given tokens. */
  tokenFields: string[];
}

const toText = (value: unknown) =>
  inspect(value, { depth: null, maxArrayLength: null, maxStringLength: null, breakLength: Number.POSITIVE_INFINITY });

/** A card's security code must stand alone: some id or time always holds its digits. */
function holds(record: string, text: string): boolean {
  return /^\d{3,4}$/.test(text) ? new RegExp(`(?<![\\w.-])${text}(?![\\w.-])`).test(record) : record.includes(text);
}

/** Those of the texts that stand in the record, in the clear or as a link or a header would carry them. */
export function foundIn(record: string, texts: string[]): string[] {
  const spellings = (text: string) => [text, encodeURIComponent(text), btoa(text).replace(/.?=+$/, '')];
  return texts.filter((text) => spellings(text).some((spelling) => holds(record, spelling)));
}

/** What the phones let out, and the tokens that they were given, by the names of their fields. */
export function watchPhones() {
  const seen = { console: '', analytics: '', errorReports: '', recordedActions: '' };
  const tokens = new Map<string, string>();

  const prepare = async (page: Page) => {
    page.on('console', async (message) => {
      seen.console += message.text();
      const values = await Promise.allSettled(message.args().map((value) => value.jsonValue()));
      seen.console += toText(values);
    });
    page.on('request', (request) => {
      const sent = `${request.url()} ${request.postData()}`;
      if (/\/bulk\/events|\/collect/.test(request.url())) seen.analytics += sent;
      if (request.url().includes('/errors/')) seen.errorReports += sent;
    });
    page.on('response', async (response) => {
      if (response.request().resourceType() !== 'fetch') return;
      const text = await response.text().catch(() => '');
      for (const [, name = '', token = ''] of text.matchAll(TOKEN_FIELD)) tokens.set(token, name);
    });
  };

  /** Provokes an error report, and takes what a sign-out or a restart would wipe. */
  const takeStock = async (page: Page) => {
    const reported = page.waitForResponse(/\/errors\//);
    const app = await findRunningApp(page);
    seen.recordedActions += await app.evaluate(async ({ store, API }) => {
      // The reporter drops an error that is the same as the last.
      void Promise.reject(new Error(`Provoked with ${API.ombrixAPI.getAuthToken()} at ${performance.now()}`));
      await API.analyticsAPI.flushEventQueue();
      return JSON.stringify(store.recordedActions);
    });
    await reported;
  };

  /** The phone holds the patient's name until the sign-out, and none of the texts after it. */
  const signOutWithoutTrace = async (page: Page, texts: string[]) => {
    await takeStock(page);
    expect(foundIn(await readStoreAndDevice(page), ['Rosalind'])).toEqual(['Rosalind']);
    await signOut(page);
    await expectNoTrace(page, texts);
    await takeStock(page);
  };

  const expectNoLeak = ({ secrets, clinicalTexts, visitedPage, tokenFields }: LeakSearch) => {
    // A record that stayed empty, or a token that went unnoticed, would pass every search.
    expect.soft([...new Set(tokens.values())].sort()).toEqual(tokenFields);
    expect(seen).toEqual({
      console: expect.stringContaining('Provoked with'),
      analytics: expect.stringContaining(visitedPage),
      errorReports: expect.stringContaining('Provoked with'),
      recordedActions: expect.stringContaining('Rosalind'),
    });
    for (const [place, record] of Object.entries(seen)) {
      expect.soft(foundIn(record, secrets), `secrets in ${place}`).toEqual([]);
    }
    expect.soft(foundIn(seen.console, clinicalTexts), 'clinical text in the console').toEqual([]);
    expect.soft(foundIn(seen.analytics, clinicalTexts), 'clinical text in the analytics').toEqual([]);
  };
  return { seen, tokens, prepare, takeStock, signOutWithoutTrace, expectNoLeak };
}

export async function readStoreAndDevice(page: Page): Promise<string> {
  const app = await findRunningApp(page);
  const running = await app.evaluate(({ store }) => [
    store.getState(),
    store.recordedActions,
    Object.entries(sessionStorage),
  ]);
  return toText([running, page.url(), await page.context().storageState({ indexedDB: true })]);
}

export const expectNoTrace = (page: Page, texts: string[]) =>
  expect.poll(async () => foundIn(await readStoreAndDevice(page), texts)).toEqual([]);
