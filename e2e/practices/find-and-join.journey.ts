/*
 * Lets a patient find practices by specialty, name or state and join one by accepting its terms.
 * Each test makes a set of practices nearby and works on the search page through the small helpers
 * below, which look elements up again at each use. What was joined is judged by the requests the
 * practice received, or by the stored user, as well as by the page. Failed, delayed and overtaken
 * answers are arranged by stopping requests in the browser or by telling the practice to fail the
 * next one.
 */
import type { Page } from '@playwright/test';
import type { PracticeSwitches } from '../../practice/test-switches/client';
import { expect, test } from '../harness/journey';
import { agreeToAll } from '../steps/agreements';
import { chooseOption } from '../steps/enrollment';
import { choosePatient } from '../steps/request-visit';
import { shownPage, signIn } from '../steps/sign-in';
import { newestToast } from '../steps/toasts';
import { makePracticesNearby, OWN_TERMS } from './practices-nearby';

const FIND_A_PROVIDER = 'ombrix://navigate?flow=practiceOrgs';
/**
 * Method and path in the form failNext takes. The browser-side routes in this file match by
 * address instead.
 */
const SEARCH = 'GET /broad_search_among_accessible_practices';

const searchPage = (page: Page) => shownPage(page, 'SelectPracticePage');
const searchField = (page: Page) => searchPage(page).getByRole('textbox', { name: 'Search' });
const specialties = (page: Page) => searchPage(page).getByRole('treeitem');
const specialty = (page: Page, label: string) => specialties(page).getByText(label, { exact: true });
/**
 * The button is found through the group that carries the practice's name, since its own text
 * changes: a practice already joined reads "Added" and is disabled.
 */
const buttonOf = (page: Page, name: string) => searchPage(page).getByRole('group', { name }).getByRole('button');

/**
 * Failed requests are included with their status, so a caller can check the number of attempts as
 * well as the success.
 */
async function requestsTo(practice: PracticeSwitches, ending: string) {
  return (await practice.requests()).filter(({ path }) => path.endsWith(ending));
}

/**
 * Expects the confirmation page to be open. The terms have to be ticked before Continue, which
 * otherwise answers with a toast and sends nothing.
 */
async function consent(page: Page) {
  const confirmation = shownPage(page, 'PracticeConfirmPage');
  await agreeToAll(confirmation);
  await confirmation.getByRole('button', { name: 'Continue' }).click();
}

test('a patient adds a practice by its specialty and accepts its own terms', async ({
  platform,
  openPhone,
  provokes,
}) => {
  const { home, skin } = await makePracticesNearby(platform);
  const page = await openPhone(home);
  await signIn(page, home.people.ann);
  // Starts from the visit types, where the patient also lands after joining. That is why the same
  // steps serve again at the end to see the new practice marked as added.
  const findMoreProviders = async () => {
    await shownPage(page, 'VisitTypePage').getByRole('button', { name: 'Select' }).first().click();
    await page.getByRole('button', { name: 'Add More Providers' }).click();
  };
  await choosePatient(page);
  await findMoreProviders();

  // The digit is the number of practices, which follows the label without a space in the element's
  // text: "Dermatology1" is one practice under Dermatology. The list of patterns also checks the
  // order.
  await expect(specialties(page)).toContainText([/Primary Care1/, /Dermatology1/, /Cardiology1/]);
  await specialty(page, 'Primary Care').click();
  await expect(buttonOf(page, home.name)).toHaveText('Added');
  await expect(buttonOf(page, home.name)).toBeDisabled();
  await specialty(page, 'Dermatology').click();
  // Opening one specialty closes the one before, so the practice under Primary Care is no longer
  // shown.
  await expect(buttonOf(page, home.name)).toBeHidden();
  await searchPage(page).getByText('410 Willow Creek Road').click();
  await buttonOf(page, skin.name).click();

  const confirmation = shownPage(page, 'PracticeConfirmPage');
  // The terms are displayed in an iframe, which ordinary page locators do not look into.
  await expect(confirmation.frameLocator('iframe').getByText(OWN_TERMS)).toBeVisible();
  await confirmation.getByRole('button', { name: 'Continue' }).click();
  await expect(newestToast(page)).toContainText('You must accept the Lakeside Skin Clinic terms of use');
  // Refusing the terms must be settled on the phone: no request may have gone out at this point.
  expect(await requestsTo(home, '/add_practice')).toEqual([]);

  provokes(/add_practice/);
  await home.failNext('POST /add_practice', { status: 503, body: { errors: ['Back in a minute.'] } });
  await consent(page);
  await expect(page.getByText('Back in a minute')).toBeVisible();
  // Two quick taps must join only once. The list compared further down has exactly two entries,
  // the 503 and one 200, so a second successful request would fail the test.
  await confirmation.getByRole('button', { name: 'Continue' }).dblclick();

  await findMoreProviders();
  await specialty(page, 'Dermatology').click();
  await expect(buttonOf(page, skin.name)).toHaveText('Added');
  const body = { consent: { content: OWN_TERMS, practice_id: skin.id } };
  expect(await requestsTo(home, '/add_practice')).toMatchObject([{ status: 503 }, { status: 200, body }]);
  const ann = (await home.storedUsers()).find(({ id }) => id === home.people.ann.id);
  // The practice the patient already had stays first and the new one is appended.
  expect(ann?.practice_ids).toEqual([home.id, skin.id]);
});

test('after a token sign-in, a patient searches by name and specialty and joins', async ({ platform, openPhone }) => {
  const { home, skin, heart } = await makePracticesNearby(platform);
  // The token signs the patient in, and the flow and page in the same link name where to go
  // afterwards, so no sign-in form is filled.
  const link = `ombrix://auth?secureAuthenticationToken=${home.people.ann.token}&flow=practiceOrgs&page=SelectPracticePage`;
  const page = await openPhone(home, { link });
  const found = searchPage(page).getByTestId(/^selectPractice/);

  // The spaces around the word must not matter: exactly one practice is found.
  await searchField(page).fill(' lakeside ');
  await expect(buttonOf(page, skin.name)).toBeEnabled();
  await expect(found).toHaveCount(1);
  await searchField(page).fill('maple');
  // A practice the patient already belongs to is still found, but cannot be added again.
  await expect(buttonOf(page, home.name)).toBeDisabled();
  await searchField(page).fill('nobody');
  await expect(searchPage(page).getByText('No providers match this search term')).toBeVisible();
  await searchField(page).fill('car');
  await expect(specialties(page)).toHaveCount(3);
  await searchField(page).fill('cardio');
  await buttonOf(page, heart.name).click();

  // The apostrophe and the ampersand in the name have to come through unchanged, both in the
  // iframe and in the consent that is sent. HTML escapes left in either text would break the
  // match.
  const terms = "I agree to grant O'Hara Heart & Lung access to my health history.";
  await expect(shownPage(page, 'PracticeConfirmPage').frameLocator('iframe').getByText(terms)).toBeVisible();
  await consent(page);
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
  expect(await requestsTo(home, '/add_practice')).toMatchObject([
    { status: 200, body: { consent: { content: terms, practice_id: heart.id, user_id: home.people.ann.id } } },
  ]);
});

test('a failed load or search keeps the list as it was, and can be tried again', async ({
  platform,
  openPhone,
  provokes,
}) => {
  provokes(/bulk_show|broad_search/);
  const { home, skin, heart } = await makePracticesNearby(platform);
  // `prepare` takes a function of the page, which sets the route before the list is first asked
  // for.
  const page = await openPhone(home, { as: home.people.ann, link: FIND_A_PROVIDER, prepare: failFirstLoadOf(skin) });
  const tryAgain = searchPage(page).getByRole('button', { name: 'Try Again' });
  await expect(searchPage(page).getByRole('alert')).toBeVisible();
  // Only one load failed, so one specialty remains beside the alert. Trying again brings the
  // number to three.
  await expect(specialties(page)).toHaveCount(1);
  await tryAgain.click();
  await expect(specialties(page)).toHaveCount(3);

  await home.failNext(SEARCH, { status: 500, body: { errors: ['The search is down.'] } });
  await searchField(page).fill('lakeside');
  await expect(searchPage(page).getByRole('alert')).toContainText('The search is down');
  // The failed search leaves all three specialties of the earlier list in place. Trying again
  // repeats the search for the typed word, not the first load.
  await expect(specialties(page)).toHaveCount(3);
  await tryAgain.click();
  await expect(buttonOf(page, skin.name)).toBeVisible();
  await expect(tryAgain).toBeHidden();

  await home.failNext(SEARCH, { status: 500 });
  await searchField(page).fill('heart');
  await expect(tryAgain).toBeVisible();
  // The list kept is that of the last search that worked, "lakeside", although the field now says
  // "heart".
  await expect(buttonOf(page, skin.name)).toBeVisible();
  await expect(buttonOf(page, heart.name)).toBeHidden();
});

/** The sign-in asks the same route for the patient's own practice, which must go through. */
function failFirstLoadOf(practice: { id: number }) {
  // The flag lives in this call's closure, so the first matching request fails and later ones
  // pass.
  let hasFailed = false;
  return (page: Page) =>
    page.route('**/practices/bulk_show', (route) => {
      // A request without this practice's id passes on. The first one that has the id is aborted,
      // and its repetition passes because the flag is set by then. `fallback` hands the request to
      // other routes, if there are some, before the network.
      if (hasFailed || !route.request().postDataJSON().ids.includes(practice.id)) return route.fallback();
      hasFailed = true;
      return route.abort();
    });
}

test('an answer that was overtaken changes nothing', async ({ platform, openPhone }) => {
  const { home, skin, heart } = await makePracticesNearby(platform);
  const page = await openPhone(home, { as: home.people.ann, link: FIND_A_PROVIDER });
  const held: (() => Promise<void>)[] = [];
  // The handler stores a release function and returns without answering, which leaves the request
  // pending until that function is called.
  await page.route(/term=lakeside/, (route) => void held.push(() => route.fallback()));

  await searchField(page).fill('lakeside');
  // The first search has to be on its way before the second word is typed, or there would be
  // nothing to overtake.
  await expect.poll(() => held.length).toBe(1);
  // Listening starts before the word is typed, so that a quick answer is not missed.
  const laterAnswer = page.waitForResponse(/term=heart/);
  await searchField(page).fill('heart');
  // Waits for the whole body of the newer answer. Only then is the older one let go, which makes
  // it arrive last.
  await (await laterAnswer).finished();
  await held[0]?.();

  await expect(buttonOf(page, heart.name)).toBeVisible();
  await expect(buttonOf(page, skin.name)).toBeHidden();
});

test('another state offers other practices', async ({ platform, openPhone }) => {
  const { home } = await makePracticesNearby(platform);
  const page = await openPhone(home, { as: home.people.ann, link: FIND_A_PROVIDER });
  // The link bears the state now searched, and it leads to the address page where another can be
  // chosen.
  await searchPage(page).getByRole('link', { name: 'Oregon' }).click();
  const address = shownPage(page, 'PatientAddressPage');
  await chooseOption(address, 'State', 'Nevada');
  await address.getByRole('button', { name: 'Continue' }).click();

  await expect(searchPage(page).getByText('Options in Nevada')).toBeVisible();
  await specialty(page, 'Dermatology').click();
  await expect(buttonOf(page, 'Lakeside Desert Clinic')).toBeEnabled();
  // Continue leaves the search without joining, so seeing what another state offers commits the
  // patient to nothing.
  await searchPage(page).getByRole('button', { name: 'Continue' }).click();
  await expect(shownPage(page, 'VisitTypePage')).toBeVisible();
});
