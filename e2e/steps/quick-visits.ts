/*
 * Opens the provider's form for a visit on the spot, finds the visit's link in the practice's
 * outbox and fills in the guest's form. The caller sends the provider's form, and opens the link
 * in the guest's page before joining.
 */
import type { Page } from '@playwright/test';
import type { PracticeSwitches } from '../../practice/test-switches/client';
import { expect } from '../harness/journey';
import { agreeToAll } from './agreements';
import { openMenu } from './navigation';
import { shownPage } from './sign-in';

/** By the side menu. The provider then names somebody in the form. */
export async function openQuickVisitForm(provider: Page) {
  await openMenu(provider);
  await provider.getByTestId('sideMenu').getByRole('button', { name: 'Quick Visit' }).click();
  const form = shownPage(provider, 'QuickVisitProviderSelectAttendeePage');
  await expect(form.getByLabel('Selected provider')).toBeVisible();
  return form;
}

/** Waits for the practice's quick visit to begin. */
export async function readQuickVisitLink(practice: PracticeSwitches): Promise<string> {
  // Should the outbox hold several quick visits, the first one counts. An empty string stands for
  // none yet, or for one without a link, and keeps the poll below going.
  const readLink = async () => (await practice.outbox()).find(({ kind }) => kind === 'quick_visit')?.link ?? '';
  await expect.poll(readLink).not.toBe('');
  return readLink();
}

export async function joinQuickVisit(guest: Page, [firstName, lastName]: [string, string], email: string) {
  const form = shownPage(guest, 'WhoAreYouPage');
  await form.getByLabel('First Name').fill(firstName);
  await form.getByLabel('Last Name').fill(lastName);
  await form.getByLabel('Email').fill(email);
  await agreeToAll(form);
  await form.getByRole('button', { name: 'Next' }).click();
}
