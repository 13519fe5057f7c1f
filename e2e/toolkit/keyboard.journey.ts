/*
 * Works three choice lists with the keys alone: insurers on the insurance page, drugs on a
 * prescription, and patient and provider in scheduling. Each test opens its page and hands a text
 * box, a text, the expected choice and the keys that lead there to `pickByKeys`, which takes the
 * choice with Enter and waits until it is gone. The test then checks what the choice has brought,
 * such as the filled box or the next field.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from '../harness/journey';
import { addPrescription, openPrescribing } from '../prescribing/clinic';
import { TAKES_INSURANCE, VALIDATED } from '../steps/insurance';
import { waitForSlideEnd } from '../steps/navigation';
import { openScheduling } from '../steps/scheduling';
import { shownPage } from '../steps/sign-in';

/** Types, and takes the suggestion with the keys alone, whichever lead to it. */
async function pickByKeys(input: Locator, text: string, choice: Locator, keys: string[]): Promise<void> {
  const { keyboard } = input.page();
  await input.focus();
  await keyboard.type(text);
  await expect(choice).toBeVisible();
  // Until the whole text has been looked for, no key leads to a choice.
  await expect(async () => {
    // Each try begins in the text box again, so that the keys count from the same place. Without
    // this, a try that got halfway would start the next one from inside the list.
    await input.focus();
    for (const key of keys) await keyboard.press(key);
    // The short wait lets a failed try end at once, so that `toPass` presses the keys again
    // instead of waiting on a focus that won't come.
    await expect(choice).toBeFocused({ timeout: 100 });
  }).toPass();
  await keyboard.press('Enter');
  await expect(choice).toBeHidden();
}

test('an insurer is chosen by keyboard, and the list closes behind whoever goes on without', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { ...TAKES_INSURANCE, require_validated_insurance: true },
    people: { ann: { extras: VALIDATED }, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const form = shownPage(page, 'InsurancePage');
  const insurer = form.getByRole('textbox', { name: 'Insurance Company' });
  const cedar = form.getByRole('option', { name: 'Cedar Care', exact: true });

  await insurer.focus();
  await page.keyboard.type('Ceda');
  await expect(cedar).toBeVisible();
  // Leaves the box backwards with "Ceda" half typed and nothing chosen. The list must not stay
  // open behind the focus.
  await page.keyboard.press('Shift+Tab');
  await expect(cedar).toBeHidden();
  // `pickByKeys` adds to what the box holds, so without this it would look for "CedaCedar".
  await insurer.fill('');
  await pickByKeys(insurer, 'Cedar', cedar, ['ArrowDown', 'ArrowUp', 'ArrowDown']);
  await expect(insurer).toHaveValue('Cedar Care');
  await page.keyboard.press('Tab');
  await expect(form.getByLabel('ID Number')).toBeVisible();
});

test('a drug is chosen by keyboard', async ({ platform, openPhone }) => {
  const { phone, form } = await openPrescribing(platform, openPhone);
  await addPrescription(phone, 'Medication');
  await waitForSlideEnd(phone);
  const lisinopril = form.getByRole('option', { name: 'Lisinopril' });
  await pickByKeys(form.getByRole('textbox', { name: 'Name' }), 'Lisinopril', lisinopril, ['Tab']);
  await expect(form.getByRole('combobox', { name: 'Strength' })).toBeVisible();
});

test('staff choose patient and provider by keyboard', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const { ann, doc } = practice.people;
  const page = await openPhone(practice, { as: doc });
  const scheduling = await openScheduling(page);
  const row = (name: string) =>
    scheduling.locator('[data-testid^="rowClick"]:not([data-testid="dataSourceList"] *)').filter({ hasText: name });

  for (const [caption, { fullName }] of [
    ['Patient', ann],
    ['Provider', doc],
  ] as const) {
    const input = scheduling.getByRole('textbox', { name: caption });
    await pickByKeys(input, fullName, row(fullName), ['ArrowDown']);
    await expect(input).toHaveValue(fullName);
    // The next choice has opened below.
    if (caption === 'Provider') break;
    const general = scheduling.getByRole('option', { name: 'General Visit' });
    await expect(general).toBeVisible();
    // Tab leaves the patient's box for the visit types, and ArrowDown enters them. The provider
    // comes last, so the loop has ended before this on its second round.
    await page.keyboard.press('Tab');
    await page.keyboard.press('ArrowDown');
    await expect(general).toBeFocused();
    await page.keyboard.press('Enter');
  }
  await expect(scheduling.getByRole('button', { name: /, Available$/ }).first()).toBeVisible();
});
