import { expect, type Locator, type Page } from '@playwright/test';
import { agreeToAll } from './agreements';
import { openMenu } from './navigation';
import { shownPage } from './sign-in';

export const REASON_QUESTION = 'What is the reason for your visit?';

export interface VisitWish {
  /** A full name; the first row, the guarantor's, unless given. */
  patient?: string;
  /** Give it only where the practice offers more than one. */
  visitType?: string;
  /** Part of a name; the first provider unless given. */
  provider?: string;
  action?: 'See Now' | 'Schedule';
  reason?: string;
}

export async function choosePatient(page: Page, fullName = ''): Promise<void> {
  await shownPage(page, 'ChoosePatientPage').getByRole('button', { name: fullName }).first().click();
}

export async function chooseVisitType(page: Page, name: string): Promise<void> {
  const row = shownPage(page, 'VisitTypePage').getByRole('treeitem').filter({ hasText: name });
  await row.getByRole('button', { name: 'Select' }).click();
}

export function providerAction(page: Page, action: VisitWish['action'] = 'See Now', provider = ''): Locator {
  const rows = shownPage(page, 'SelectProviderPage').getByTestId(/^rowClick/);
  return rows.filter({ hasText: provider }).first().getByRole('button', { name: action });
}

export async function continueFromDetails(page: Page): Promise<void> {
  await shownPage(page, 'VisitDetailsPage').getByRole('button', { name: 'Continue' }).click();
}

/** From the patient's choice to the questions. The platform then holds the visit, not yet submitted. */
export async function beginRequest(page: Page, { patient, visitType, provider, action }: VisitWish = {}) {
  await choosePatient(page, patient);
  if (visitType) await chooseVisitType(page, visitType);
  await providerAction(page, action, provider).click();
  await expect(shownPage(page, 'VisitDetailsPage')).toBeVisible();
}

/** By the side menu, which offers it while a request is half done. */
export async function resumeRequest(page: Page): Promise<void> {
  await openMenu(page);
  await page.getByTestId('sideMenu').getByRole('button', { name: 'Resume Visit' }).click();
}

/** Enough for a visit type that asks nothing but the reason. */
export async function giveReason(page: Page, reason = 'Sore throat'): Promise<void> {
  await shownPage(page, 'VisitDetailsPage').getByLabel(REASON_QUESTION).fill(reason);
  await continueFromDetails(page);
}

export async function agreeAndSubmit(page: Page): Promise<void> {
  const confirmation = shownPage(page, 'VisitConfirmationPage');
  await agreeToAll(confirmation);
  await confirmation.getByTestId('visitSubmit').click();
}

/** The whole walk for a visit now, from the patient's choice, where a patient without visits lands. */
export async function requestVisitNow(page: Page, wish: Omit<VisitWish, 'action'> = {}): Promise<void> {
  await beginRequest(page, wish);
  await giveReason(page, wish.reason);
  await agreeAndSubmit(page);
  await expect(shownPage(page, 'VisitConfirmationPage')).toBeHidden();
}
