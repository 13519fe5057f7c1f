import type { Locator } from '@playwright/test';

/** Test numbers of the local card processor. */
export const GOOD_CARD = '4242424242424242';
export const OTHER_CARD = '5555555555554444';
export const DECLINED_CARD = '4000000000000002';
/** No id begins with a 0, so it is told from one where the journeys search for it. */
export const SECURITY_CODE = '0731';

/** Fills the form for a new card and sends it. */
export async function giveCard(place: Locator, number: string): Promise<void> {
  await place.getByLabel('Card Number').fill(number);
  await place.getByLabel(/^Expiration Date/).fill('08/2031');
  await place.getByLabel('Security Code').fill(SECURITY_CODE);
  await place.getByTestId('saveCreditCard').click();
}

/** From the card on file to the form for another. */
export async function replaceCard(place: Locator): Promise<void> {
  await place.getByRole('button', { name: 'Update billing information' }).click();
  await place.page().getByRole('alertdialog', { name: 'Please confirm' }).getByRole('button', { name: 'Yes' }).click();
}
