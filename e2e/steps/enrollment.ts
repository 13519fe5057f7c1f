import type { Locator, Page } from '@playwright/test';
import { openMenu } from './navigation';
import { pickFromLibrary } from './pictures';
import { shownPage } from './sign-in';

export async function chooseOption(scope: Locator, caption: string, option: string): Promise<void> {
  await scope.getByRole('combobox', { name: caption, exact: true }).click();
  await scope.getByRole('option', { name: option }).first().click();
}

export function textField(scope: Locator, caption: string): Locator {
  return scope.getByLabel(caption, { exact: true }).and(scope.locator('input')).first();
}

export async function fillAddress(form: Locator): Promise<void> {
  await textField(form, 'Address').fill('9 Elm Street');
  await textField(form, 'City').fill('Austin');
  await chooseOption(form, 'State', 'Texas');
  await form.getByLabel(/^zip code$/i).fill('78701');
}

/** Everything that the personal information form requires of a new person. Doesn't send it. */
export async function fillPersonalInfo(page: Page, firstName = 'Rosa'): Promise<Locator> {
  const form = shownPage(page, 'PersonalInfoPage');
  await textField(form, 'First Name').fill(firstName);
  await textField(form, 'Last Name').fill('Quinn');
  await fillAddress(form);
  await textField(form, 'Mobile Phone').fill('5125550188');
  await textField(form, 'DOB').fill('02/01/1990');
  await chooseOption(form, 'Sex', 'Female');
  return form;
}

export const CHILD_BIRTH_YEAR = new Date().getFullYear() - 8;

/** Fills the form for a dependent, for whom Ann agrees, but for the day of birth. */
export async function describeChild(page: Page, firstName: string) {
  const form = shownPage(page, 'AddDependentPage');
  await textField(form, 'First Name').fill(firstName);
  await textField(form, 'Last Name').fill('Sample');
  await chooseOption(form, 'Sex', 'Male');
  await form.getByRole('checkbox', { name: 'same as mine' }).check();
  await form.getByRole('checkbox', { name: 'I, Ann Sample, as guarantor' }).check();
  return { form, birthday: textField(form, 'Date of Birth'), save: form.getByRole('button', { name: 'Save' }) };
}

/** By the side menu, from any page that has one. */
export async function openMyAccount(page: Page): Promise<Locator> {
  await openMenu(page);
  await page.getByTestId('sideMenu').getByRole('button', { name: 'My Account' }).click();
  return shownPage(page, 'PersonalInfoPage');
}

/** On the profile picture page. */
export async function uploadPicture(page: Page, button: string): Promise<void> {
  await shownPage(page, 'UserAvatarPage').getByRole('button', { name: button }).click();
  await pickFromLibrary(page, 'me.png');
}
