/*
 * Checks that two people who can't get any further, one with an unfinished form and one outside
 * the served states, still have a way to sign out.
 */
import { expect, test } from '../harness/journey';
import { shownPage, signOut } from '../steps/sign-in';

test('somebody halfway through enrollment can sign out', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { rosa: { stage: 'registered' } } });
  const page = await openPhone(practice, { as: practice.people.rosa });
  await shownPage(page, 'PersonalInfoPage').waitFor();
  await signOut(page);
});

test("a patient in a state that isn't served can sign out", async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({
    details: { always_geoblock: true, locations_served: { state: ['TX'] } },
    people: { ann: {} },
  });
  const page = await openPhone(practice, { as: practice.people.ann });
  // This page has its own Logout button, so signOut isn't used; the question that follows must be
  // confirmed before LoginPage appears.
  await shownPage(page, 'VerifyLocationPage').getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(shownPage(page, 'LoginPage')).toBeVisible();
});
