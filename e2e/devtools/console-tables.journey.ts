import { expect, test } from '../harness/journey';
import { CONSOLE_NAMES } from './console-names';

const WANTED = Object.entries(CONSOLE_NAMES).flatMap(([table, names]) =>
  (names.match(/\w+/g) ?? []).map((name) => (table === 'Fields' ? `Components.Fields.${name}` : `${table}.${name}`)),
);

test('the console finds every component, field, modal and mixin by its name', async ({ platform, openPhone }) => {
  const page = await openPhone(await platform.makePractice({}));
  await page.waitForFunction('globalThis.ombrix');

  const missing = await page.evaluate(`${JSON.stringify(WANTED)}.filter((path) => !eval('ombrix.' + path))`);
  expect(missing).toEqual([]);
  expect(
    await page.evaluate(`(({ Components: { Fields, ...own } }) => [
      Object.keys(Fields).every((name) => Fields[name] === own[name]),
      own.chatPanelStyles === own.notificationExclamationBubbleStyles,
      own.genericRowStyles === own.helpFragmentStyles,
    ])(ombrix)`),
  ).toEqual([true, true, true]);
});
