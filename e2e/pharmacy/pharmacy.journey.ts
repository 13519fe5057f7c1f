/*
 * Follows the patient's pharmacy through the visit request, its summary and the side menu, and
 * checks that the page and the stored choice agree. Tests make single requests fail, come late or
 * lose their answer, then repeat the step as a patient would. Such a failure has to be arranged
 * before the tap that sends the request, since it applies to the next one only.
 */
import { CLOSED_PHARMACY, RECOMMENDED_PHARMACY } from '../../practice/pharmacies/directory';
import { expect, test } from '../harness/journey';
import {
  expectFailureTold,
  FAILED_REQUEST,
  finishLate,
  loseAnswer,
  OUTCOME_UNKNOWN,
  UNREACHABLE,
} from '../steps/faults';
import { choosePharmacy, searchZip } from '../steps/health-history';
import { chooseFromMenu, pressBrowserBack } from '../steps/navigation';
import { beginRequest, giveReason } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';

/**
 * Shared by the tests, so a request passes through the pharmacy page with a recommendation on it.
 * One test replaces the default with a closed pharmacy.
 */
const PREFERENCES = { eprescribe: true, default_pharmacy: RECOMMENDED_PHARMACY.id };

test('a pharmacy is skipped, changed from the summary, and from the side menu', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    preferences: PREFERENCES,
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const search = shownPage(page, 'PharmacySearchPage');
  const summary = shownPage(page, 'VisitConfirmationPage');
  await beginRequest(page);
  await giveReason(page);
  // The first Skip is answered with a failure: a toast appears and the page stays. The second Skip
  // goes through and takes over the recommended pharmacy, which the summary then names.
  await practice.failNext('POST /favorite_pharmacy');
  await search.getByRole('button', { name: 'Skip' }).click();
  await expect(newestToast(page)).toBeVisible();
  await search.getByRole('button', { name: 'Skip' }).click();
  await expect(summary).toContainText('Pearl District Drug');

  await summary.getByRole('button', { name: 'Edit: Pharmacy' }).click();
  // Continue without choosing anything has to keep the current pharmacy.
  await search.getByRole('button', { name: 'Continue' }).click();
  await expect(summary).toContainText('Pearl District Drug');
  await summary.getByRole('button', { name: 'Edit: Pharmacy' }).click();
  await expect(search.getByTestId('currentPharmacy')).toContainText('Pearl District Drug');
  await practice.failNext('POST /favorite_pharmacy');
  await choosePharmacy(page, 'Nob Hill');
  await expect(newestToast(page)).toBeVisible();
  // After the failed save the patient must still be on the search, because the same choice is made
  // again from there.
  await expect(search).toBeVisible();
  await choosePharmacy(page, 'Nob Hill');
  await expect(summary).toContainText('Nob Hill Pharmacy');

  await chooseFromMenu(page, 'PharmacySearchPage');
  await searchZip(page, '97301');
  await choosePharmacy(page, 'Capitol');
  await expect(search.getByTestId('currentPharmacy')).toContainText('Capitol Memorial Pharmacy');
  const [ann] = await practice.storedUsers();
  // The stored name is the directory's own spelling in capitals, while the page shows "Capitol
  // Memorial Pharmacy". A comparison with the text on the page would therefore fail.
  expect(ann?.extras.pharmacy).toMatchObject({ name: 'CAPITOL MEM PHARMACY' });
});

test('where the recommended pharmacy has closed, nobody is sent to it: the patient chooses another', async ({
  platform,
  openPhone,
}) => {
  const practice = await platform.makePractice({
    preferences: { ...PREFERENCES, default_pharmacy: CLOSED_PHARMACY.id },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const search = shownPage(page, 'PharmacySearchPage');
  await beginRequest(page);
  await giveReason(page);
  // Waits for a search result first. The two checks for absence below would pass at once on a page
  // that has not loaded its list.
  await expect(search).toContainText('Alder Pharmacy');
  await expect(search.getByRole('button', { name: 'Skip' })).toHaveCount(0);
  await expect(search).not.toContainText('Recommended Pharmacy');
  await choosePharmacy(page, 'Nob Hill');
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Nob Hill Pharmacy');
});

test('a skip leaves the pharmacy that was chosen on another phone meanwhile', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    preferences: PREFERENCES,
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const { ann } = practice.people;
  const page = await openPhone(practice, { as: ann });
  await beginRequest(page);
  await giveReason(page);
  // The first phone has to have its page open before the second one chooses, so that it still
  // believes no pharmacy is set when Skip is tapped.
  await shownPage(page, 'PharmacySearchPage').waitFor();

  const other = await openPhone(practice, { as: ann });
  await chooseFromMenu(other, 'PharmacySearchPage');
  await choosePharmacy(other, 'Nob Hill');
  // Waits until the other phone shows its choice as current. Skipping earlier would race with that
  // save.
  await expect(shownPage(other, 'PharmacySearchPage').getByTestId('currentPharmacy')).toContainText('Nob Hill');
  await shownPage(page, 'PharmacySearchPage').getByRole('button', { name: 'Skip' }).click();
  // The recommended pharmacy is Pearl District Drug, so Nob Hill in the summary shows that the
  // skip did not overwrite the newer choice.
  await expect(shownPage(page, 'VisitConfirmationPage')).toContainText('Nob Hill Pharmacy');
});

test('the patient agrees to the pharmacy that gets the prescription, whatever became of the answers', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const practice = await platform.makePractice({
    preferences: PREFERENCES,
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  const summary = shownPage(page, 'VisitConfirmationPage');
  const submit = summary.getByRole('button', { name: 'Request Visit' });
  await beginRequest(page);
  await giveReason(page);
  // `times: 1` limits the disturbance to one save, so the next save is free to be disturbed in
  // another way.
  await page.route('**/favorite_pharmacy', finishLate, { times: 1 });
  await choosePharmacy(page, 'Alder');
  await expect(summary).toContainText('Alder Pharmacy');

  await summary.getByRole('button', { name: 'Edit: Pharmacy' }).click();
  // The save of Nob Hill loses its answer, and with current_user cut off as well the phone cannot
  // ask which pharmacy is stored. It then knows neither the old nor the new one for certain.
  await page.route('**/favorite_pharmacy', loseAnswer, { times: 1 });
  await page.route('**/current_user?*', (route) => route.abort());
  await choosePharmacy(page, 'Nob Hill');
  await expectFailureTold(page, OUTCOME_UNKNOWN);
  await pressBrowserBack(page);
  await expect(summary).toContainText(UNREACHABLE);
  // Alder was the last pharmacy confirmed, but it may have been replaced by now. Showing it could
  // make the patient agree to the wrong one, so the summary names none and the submit button stays
  // disabled.
  await expect(summary).not.toContainText('Alder Pharmacy');
  await expect(submit).toBeDisabled();
  // The pattern has to be the same as the one given to page.route, or the block would stay in
  // place. With it gone, Try Again learns that Nob Hill was stored after all.
  await page.unroute('**/current_user?*');
  await summary.getByRole('button', { name: 'Try Again' }).click();
  await expect(summary).toContainText('Nob Hill Pharmacy');
  await expect(submit).toBeEnabled();
});

test('a closed pharmacy is told of, a failed search can be tried again, an empty one says so', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(FAILED_REQUEST);
  const { id, store_name: name } = CLOSED_PHARMACY;
  // Ann starts out with the closed pharmacy as her own, marked inactive, while the practice
  // recommends an open one.
  const practice = await platform.makePractice({
    preferences: PREFERENCES,
    people: { ann: { extras: { pharmacy: { id, name, active: false }, pharmacy_id: id } } },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  // The app has to have started before the failure is arranged and the menu is used.
  await shownPage(page, 'ChoosePatientPage').waitFor();
  await practice.failNext('POST /pharmacies/new_search');
  await chooseFromMenu(page, 'PharmacySearchPage');
  const search = shownPage(page, 'PharmacySearchPage');
  await expect(newestToast(page)).toContainText('no longer active');
  await search.getByRole('button', { name: 'Try again' }).click();
  // One pattern over the whole text also checks the order: the recommendation stands above the
  // results, and each heading is followed by its pharmacy.
  await expect(search).toContainText(/Recommended Pharmacy.*Pearl District.*Results.*Alder Pharmacy/);
  await searchZip(page, '00501');
  await expect(search).toContainText('No pharmacies found in this location.');
});
