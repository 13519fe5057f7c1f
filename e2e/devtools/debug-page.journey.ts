import type { Page } from '@playwright/test';
import { STORED_KEYS } from '#/core/stored-keys';
import { encodeBase64 } from '#/core/utils/base64';
import { addressOf, expect, test } from '../harness/journey';
import { startDeveloperHost } from '../steps/developer-host';
import { openMenu } from '../steps/navigation';
import { shownPage } from '../steps/sign-in';

const DEBUG_LINK = 'ombrix://debug';

const press = (page: Page, name: string) =>
  shownPage(page, 'DebugPage').getByRole('button', { name, exact: true }).click();

test('the link "debug" shows the build, and puts the page just above Logout in the menu', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann, link: DEBUG_LINK });
  const debugPage = shownPage(page, 'DebugPage');
  await expect(debugPage.getByLabel('Build Target Version')).toHaveValue('1.10.1.0');
  await expect(debugPage.getByRole('button', { name: 'To Login Page' })).toHaveCount(0);

  await openMenu(page);
  const items = page.locator('[data-testid^="sideMenuItem-"]');
  await expect(items.last()).toContainText('Logout');
  await expect(items.nth(-2)).toContainText('Debug Page');
});

test("another practice's handle signs the person out and lasts; an emptied one ends that", async ({
  platform,
  openPhone,
}) => {
  const [home, other] = await Promise.all([platform.makePractice({ people: { ann: {} } }), platform.makePractice({})]);
  const page = await openPhone(home, { as: home.people.ann, link: DEBUG_LINK });
  const override = () => page.evaluate((key) => localStorage.getItem(key), STORED_KEYS.practiceOverride);
  await page.getByLabel('Set Practice Handle').fill(other.handle);
  await press(page, 'Apply');
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
  await expect.poll(override).toBe(other.handle);

  await page.goto(addressOf(DEBUG_LINK));
  await expect(page.getByLabel('Set Practice Handle')).toHaveValue(other.handle);
  await expect(page.getByRole('button', { name: 'To Login Page' })).toBeVisible();
  await page.getByLabel('Set Practice Handle').fill('');
  await press(page, 'Apply');
  await expect.poll(override).toBeNull();
});

test('another environment is entered signed out, and kept after the restart', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {} } });
  const page = await openPhone(practice, { as: practice.people.ann, link: DEBUG_LINK });
  await page.getByRole('combobox', { name: 'Environment' }).click();
  await page.getByRole('option', { name: 'Staging' }).click();
  await press(page, 'Apply');
  await expect(page.getByRole('button', { name: 'To Login Page' })).toBeVisible();

  const restarted = page.waitForEvent('load');
  await press(page, 'Switch App To staging');
  await restarted;
  await page.goto(addressOf(DEBUG_LINK));
  await expect(page.getByRole('button', { name: 'Switch App To staging' })).toBeVisible();
});

test('the last error can be read, and copied as it is stored', async ({ platform, openPhone }) => {
  const stored = encodeBase64(JSON.stringify({ error: { message: 'Something broke – badly' } }));
  const page = await openPhone(await platform.makePractice({}), {
    link: DEBUG_LINK,
    permissions: ['clipboard-read', 'clipboard-write'],
    prepare: (phone) =>
      phone.addInitScript(([key, value]) => localStorage.setItem(key, value), [STORED_KEYS.lastError, stored] as const),
  });
  await expect(page.getByText('Something broke – badly')).toBeVisible();
  await press(page, 'Copy To Clipboard');
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(stored);
});

test('a developer watches the console from afar and runs a command', async ({ platform, openPhone, provokes }) => {
  provokes(/another origin/, /console error: .*(ERR_|Failed to construct)/);
  const host = await startDeveloperHost();
  const page = await openPhone(await platform.makePractice({}), { link: DEBUG_LINK });
  const lines = () => host.received.flatMap(({ event, data }) => (event === 'console_write' ? [data] : []));

  for (const address of ['no address', '127.0.0.1:9', host.address]) {
    await page.getByLabel('Remote Console IP').fill(address);
    await press(page, 'Apply');
  }
  await expect.poll(() => host.received.map(({ event }) => event)).toEqual(['subscribe', 'clear']);
  await page.evaluate(() => ['one', 'two', 'three'].forEach((word) => console.log(word)));
  await expect.poll(lines).toEqual([['one'], ['two'], ['three']]);

  host.run(
    '[app.getEnvironment(), ombrixRemoteConsole.connected(), new ombrix.DataStore().getState().ui.debugEnabled]',
  );
  await expect.poll(lines).toContainEqual([['production', true, false]]);
  host.run('console.log("stolen")', 'eve');
  await expect.poll(() => host.reports).toEqual(["Device secret doesn't match"]);

  await page.getByLabel('Remote Console IP').fill('');
  await press(page, 'Apply');
  await expect.poll(() => host.received.at(-1)?.event).toBe('unsubscribe');
  expect(lines()).not.toContainEqual(['stolen']);
  await host.close();
});
