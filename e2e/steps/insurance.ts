import type { Locator, Page } from '@playwright/test';
import { chooseFromMenu, waitForSlideEnd } from './navigation';
import { shownPage } from './sign-in';

/** A practice that lists insurers, accepts others too, and has policies checked. */
export const TAKES_INSURANCE = {
  accept_supported_insurance: true,
  accept_manual_insurance: true,
  validate_insurance: true,
};

/** An insurer has confirmed the patient's policy. */
export const VALIDATED = {
  insurance_last_validated_at: new Date().toISOString(),
  insurance_validation_result: { validated: true, invalid: false },
};

/** The insurers refuse numbers that begin with 0. */
export const GOOD_NUMBER = '7304418';
export const REFUSED_NUMBER = '0304418';

/** Ann's own, as the vault holds it. */
export const POLICY = {
  no_insurance: false,
  trading_partner_id: 3,
  trading_partner_name: 'Cedar Care',
  relationship_to_patient: 'self',
  policy_holder_first_name: 'Ann',
  policy_holder_last_name: 'Sample',
  policy_number: GOOD_NUMBER,
  group_number: 'G-20',
};

export async function chooseInsurer(form: Locator, name: string): Promise<void> {
  await waitForSlideEnd(form.page());
  await form.getByRole('textbox', { name: 'Insurance Company' }).fill(name);
  await form.getByRole('option', { name, exact: true }).click();
}

/** The rest of the practice's usual questions. Doesn't send them. */
export async function fillPolicy(form: Locator, number = GOOD_NUMBER): Promise<void> {
  await form.getByLabel('ID Number').fill(number);
  await form.getByLabel('Group Number').fill('G-20');
  await form.getByRole('checkbox').check();
}

export async function sendPolicy(page: Page): Promise<void> {
  await shownPage(page, 'InsurancePage').getByRole('button', { name: 'Continue' }).click();
}

/** From an empty form to the next page or to what the insurer objects to. */
export async function givePolicy(page: Page, number?: string): Promise<void> {
  const form = shownPage(page, 'InsurancePage');
  await chooseInsurer(form, 'Cedar Care');
  await fillPolicy(form, number);
  await sendPolicy(page);
}

/** From the summary that follows a refusal. */
export async function correctNumber(page: Page): Promise<void> {
  const form = shownPage(page, 'InsurancePage');
  await form.getByRole('button', { name: 'Edit: Insurance Information' }).click();
  await form.getByLabel('ID Number').fill(GOOD_NUMBER);
  await form.getByRole('checkbox').check();
  await sendPolicy(page);
  await form.getByRole('button', { name: 'Submit' }).click();
}

export async function openInsurance(page: Page): Promise<Locator> {
  await chooseFromMenu(page, 'InsurancePage');
  return shownPage(page, 'InsurancePage');
}
