/*
 * Types into the fields of a demo page as a person would, and compares the text shown, the caret
 * and the values that the form holds. The `phone` fixture opens a fresh practice on that page for
 * each test, with a fixed time zone and access to the clipboard. `typeAnew` brings a field to a
 * known text, `expectShown` reads the text with its caret, and `formData` asks the page for the
 * values.
 */
import type { Locator, Page } from '@playwright/test';
import { test as base, expect } from '../harness/journey';
import { type DemoHandle, demoLink } from '../steps/demo';

/**
 * Exists in the browser only. It may be used inside callbacks given to `evaluate`, which run
 * there, and nowhere else.
 */
declare const demo: DemoHandle;

const test = base.extend<{ phone: Page }>({
  phone: async ({ platform, openPhone }, use) => {
    const link = demoLink('FieldDemoPage', { filter: 'money,password,date:format,phone,email' });
    const permissions = ['clipboard-read', 'clipboard-write'];
    await use(
      await openPhone(await platform.makePractice({}), { link, permissions, timezoneId: 'America/Los_Angeles' }),
    );
  },
});

const DATE = 'DateField-2-default';
const PHONE = 'PhoneField-default';
const MONEY = 'MoneyField-default';

/**
 * Reads the values with `false`. The call without an argument is the one that rejects while a
 * field is wrong, as the test of the failed form expects.
 */
const formData = (phone: Page) => phone.evaluate(() => demo.getFormData(false));

/** The text, with "|" where the caret stands. */
function expectShown(input: Locator, text: string) {
  // Runs in the browser, so it can use nothing but its argument. A selected part is left out of
  // the result: "50" with both digits selected reads "|".
  const read = ({ value, selectionStart, selectionEnd }: HTMLInputElement) =>
    `${value.slice(0, selectionStart ?? 0)}|${value.slice(selectionEnd ?? 0)}`;
  return expect.poll(() => input.evaluate(read)).toBe(text);
}

/**
 * Presses real keys, because `fill` would set the whole text at once and skip the formatting after
 * each key. With an empty `keys` it just clears the field and leaves the focus in it.
 */
async function typeAnew(input: Locator, keys: string): Promise<void> {
  await input.click();
  await input.press('ControlOrMeta+a');
  await input.press('Backspace');
  await input.pressSequentially(keys);
}

/**
 * `back` counts places in the formatted text, separators included. "5550100199" shows as
 * 555-010-0199, and six steps back the caret stands in 555-01|0-0199; Backspace takes the 1 and 7
 * replaces it. In the third case a digit typed before a dash regroups the number, and the caret
 * has to follow its digit across. In the last, the "x" must leave no trace.
 */
const EDITS = [
  { field: DATE, typed: '12252020', back: 5, keys: ['Backspace', '6'], shown: '12/26|/2020', held: '12/26/2020' },
  { field: PHONE, typed: '5550100199', back: 6, keys: ['Backspace', '7'], shown: '555-07|0-0199', held: '5550700199' },
  { field: PHONE, typed: '555010019', back: 8, keys: ['4'], shown: '555-4|01-0019', held: '5554010019' },
  { field: MONEY, typed: '1200.50', back: 5, keys: ['3', 'x', '4'], shown: '1234|00.50', held: '123400.50' },
];

test('the caret stays where the person edits, in the middle of a date, a phone number or an amount', async ({
  phone,
}) => {
  for (const { field, typed, back, keys, shown, held } of EDITS) {
    const input = phone.getByTestId(field);
    await typeAnew(input, typed);
    for (const key of [...Array<string>(back).fill('ArrowLeft'), ...keys]) await phone.keyboard.press(key);
    await expectShown(input, shown);
    expect((await formData(phone))[field]).toBe(held);
  }
  // While it is edited the amount stays plain; the dollar sign and the comma come when the field
  // is left.
  await phone.getByTestId(MONEY).blur();
  await expect(phone.getByTestId(MONEY)).toHaveValue('$123,400.50');
});

test('an amount that the Tab key leads to is typed over', async ({ phone }) => {
  const amount = phone.getByTestId(MONEY);
  await typeAnew(amount, '50');
  await phone.keyboard.press('Shift+Tab');
  await expect(amount).toHaveValue('$50.00');
  await phone.keyboard.press('Tab');
  await expect(amount).toHaveValue('50');
  // The amount must be selected as a whole when Tab enters the field, or the result would be
  // "5075" or "7550".
  await phone.keyboard.type('75');
  await expectShown(amount, '75|');
});

test('a leap day stays the 29th, and a pasted phone number keeps all its digits', async ({ phone }) => {
  await typeAnew(phone.getByTestId(DATE), '02292020');
  await expectShown(phone.getByTestId(DATE), '02/29/2020|');

  await phone.evaluate(() => navigator.clipboard.writeText('(555) 123-4567'));
  await typeAnew(phone.getByTestId(PHONE), '');
  await phone.keyboard.press('ControlOrMeta+v');
  await expectShown(phone.getByTestId(PHONE), '555-123-4567|');

  // Looked at again once the focus has gone to the phone number. Los Angeles lies behind UTC, so a
  // date read as midnight in UTC would turn into the 28th here.
  await expect(phone.getByTestId(DATE)).toHaveValue('02/29/2020');
  expect(await formData(phone)).toMatchObject({ [DATE]: '02/29/2020', [PHONE]: '5551234567' });
});

test('the submit key walks through the fields in their order', async ({ phone }) => {
  await phone.getByTestId(MONEY).click();
  for (const next of [
    'PasswordField',
    'DateField',
    'DateField-2',
    'DateField-3',
    'DateField-4',
    'PhoneField',
    'EmailField',
  ]) {
    await phone.keyboard.press('Enter');
    await expect(phone.getByTestId(`${next}-default`)).toBeFocused();
  }
});

test('a failed form shows one toast, which closes when the last field is put right', async ({ phone }) => {
  const [first, second] = [phone.getByTestId(DATE), phone.getByTestId('DateField-3-default')];
  await typeAnew(first, '1225');
  await typeAnew(second, '2020');
  // Both dates are incomplete, "1225" without a year and "2020" with nothing else, so the form
  // rejects.
  await expect(phone.evaluate(() => demo.getFormData())).rejects.toThrow();
  const toast = phone.getByRole('alert');
  await expect(toast).toHaveText(/more than one field/i);

  await typeAnew(first, '12252020');
  // One field is still wrong, so the toast has to stay, and stay a single one.
  await expect(toast).toHaveCount(1);
  await typeAnew(second, '20201225');
  await expect(toast).toHaveCount(0, { timeout: 2000 });
  expect(await phone.evaluate(() => demo.getFormData())).toMatchObject({ [DATE]: '12/25/2020' });
});

test('the filter narrows the fields while it is typed, and the values go by the keys of those shown', async ({
  phone,
}) => {
  await typeAnew(phone.getByLabel('Filter Fields'), 'text:disabled');
  // `toEqual` allows no further keys, so a money or date field left over from the fixture's filter
  // would fail this.
  await expect
    .poll(() => formData(phone))
    .toEqual({ 'TextField-default': null, 'TextField-2-default': 'Disabled value', 'TextField-3-default': null });
  await expectShown(phone.getByLabel('Filter Fields'), 'text:disabled|');
});
