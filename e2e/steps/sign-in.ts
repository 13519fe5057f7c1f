import { expect, type Locator, type Page } from '@playwright/test';
import type { PageName } from '#/component/route-names';
import { agreeToAll } from './agreements';
import { openMenu } from './navigation';

/** The page of that name that is shown, in whichever flow; never the one that slides out. */
export function shownPage(page: Page, name: PageName): Locator {
  return page.locator(`[data-testid^="sceneContainer/Page/"][data-testid$="/${name}"]:not([aria-hidden="true"] *)`);
}

/** Fills and sends the sign-in form. Where that leads is the caller's to check. */
export async function signIn(page: Page, { email, password }: { email: string; password: string }): Promise<void> {
  const form = shownPage(page, 'LoginPage');
  await form.getByLabel('Email Address').fill(email);
  await form.getByLabel('Password').fill(password);
  await form.getByRole('button', { name: 'Sign In' }).click();
}

/** By the side menu, from any page that has one. */
export async function signOut(page: Page): Promise<void> {
  await openMenu(page);
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('alertdialog', { name: 'Logout' }).getByRole('button', { name: 'Yes' }).click();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
}

/** From the sign-in page, accepting every agreement. */
export async function register(page: Page, account: { email: string; password: string }): Promise<void> {
  await shownPage(page, 'LoginPage').getByRole('button', { name: "I don't have an account" }).click();
  await shownPage(page, 'RegistrationPage').getByLabel('Email Address').fill(account.email);
  await completeRegistration(page, account.password);
}

/** The rest of the registration form, which is all that an invited person fills in. */
export async function completeRegistration(page: Page, password: string): Promise<void> {
  const form = shownPage(page, 'RegistrationPage');
  await form.getByLabel('Create Password').fill(password);
  await form.getByLabel('Confirm Password').fill(password);
  await agreeToAll(form);
  await form.getByRole('button', { name: 'Register' }).click();
}
