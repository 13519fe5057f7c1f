/*
 * Checks that lists which load page by page lose nobody when their content changes between two
 * pages. The journeys share one pattern: a crowd of 45 is made, the first rows are loaded,
 * something changes on the server, and then the list is scrolled while the names are gathered.
 * Where the app has to learn of the change by a push, the journey first waits for its
 * subscription, since a message sent earlier would reach no one.
 */
import type { Locator, Page } from '@playwright/test';
import type { PersonPlan } from '../../practice/test-switches/plans';
import { expect, test } from '../harness/journey';
import { chooseFromMenu } from '../steps/navigation';
import { choosePatient } from '../steps/request-visit';
import { shownPage } from '../steps/sign-in';
import { visitRows } from '../steps/waiting-room';

/**
 * Park10 to Park54: with two digits throughout, sorting as text gives the same order as sorting by
 * number, which the comparison below relies on.
 */
const NAMES = Array.from({ length: 45 }, (_, index) => `Park${index + 10}`);

const crowdOf = (plan: PersonPlan) =>
  Object.fromEntries(NAMES.map((last_name) => [last_name.toLowerCase(), { ...plan, last_name }]));

/** Scrolls down until all of them have been seen. */
async function expectEverybody(page: Page, list: Locator, names: string[]): Promise<void> {
  const seen = new Set<string>();
  await list.hover();
  await expect(async () => {
    // Gathered over many passes, so the rows needn't be in the page together. A row without a
    // known name goes in with its full text, which makes the comparison fail and shows the
    // stranger.
    for (const text of await visitRows(list).allTextContents()) seen.add(text.match(/Park\d+|Aaron/)?.[0] ?? text);
    await page.mouse.wheel(0, 600);
    // The caller's names have to be in text order already, with Aaron before Park10 and Park99
    // after Park54.
    expect([...seen].sort()).toEqual(names);
  }).toPass({ intervals: [100], timeout: 45_000 });
}

async function openPatients(page: Page): Promise<Locator> {
  await chooseFromMenu(page, 'MyPatientsPage');
  const patients = shownPage(page, 'MyPatientsPage');
  await expect(visitRows(patients).first()).toContainText('Park10');
  return patients;
}

test('all patients are listed, also when one of them asks for a visit meanwhile', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ...crowdOf({}), doc: { role: 'physician' } } });
  const page = await openPhone(practice, { as: practice.people.doc });
  const patients = await openPatients(page);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  // Waited for before the visit is made, or a quick answer could be missed.
  const asked = page.waitForResponse(/patients\/search/);
  await practice.addVisit({ state: 'submitted', patient: 'park53' });
  await asked;
  await expectEverybody(page, patients, NAMES);
});

test('a patient who gets another name meanwhile keeps nobody off the list', async ({ platform, openPhone }) => {
  const people = { ...crowdOf({}), park10: { last_name: 'Park10' }, doc: { role: 'physician' } } as const;
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.doc });
  const patients = await openPatients(page);
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  // By then the list knows who follows on its next page.
  const asked = page.waitForResponse(/patients\/search/);
  await practice.addVisit({ state: 'submitted', patient: 'park53' });
  await asked;
  const { id, token } = practice.people.park10;
  const answer = await page.request.put(`/api/v2/users/${id}`, {
    headers: { 'Secure-Authentication-Token': token },
    data: { first_name: 'Park99', last_name: 'Park99' },
  });
  expect(answer.ok()).toBe(true);
  // The gathering starts after the change of name, so the row loaded as Park10 must still be there
  // while Park99 turns up as well: 46 names.
  await expectEverybody(page, patients, [...NAMES, 'Park99']);
});

test('a patient whom a colleague enters meanwhile keeps nobody off the list', async ({ platform, openPhone }) => {
  const people = { ...crowdOf({}), doc: { role: 'physician' }, kim: { role: 'advocate' } } as const;
  const practice = await platform.makePractice({ people });
  const page = await openPhone(practice, { as: practice.people.doc });
  const patients = await openPatients(page);
  const answer = await page.request.post(`/api/v2/practices/${practice.id}/new_patient`, {
    headers: { 'Secure-Authentication-Token': practice.people.kim.token },
    data: { first_name: 'Aaron', last_name: 'Ash', dob: '1990-01-01', email: `aaron${practice.id}@example.test` },
  });
  expect(answer.ok()).toBe(true);
  await expectEverybody(page, patients, ['Aaron', ...NAMES]);
});

test('all providers can be chosen, also when one of them goes off call meanwhile', async ({ platform, openPhone }) => {
  const practice = await platform.makePractice({ people: { ann: {}, ...crowdOf({ role: 'physician' }) } });
  const page = await openPhone(practice, { as: practice.people.ann });
  await choosePatient(page);
  const providers = shownPage(page, 'SelectProviderPage');
  await expect(providers.getByText('Park10')).toBeVisible();
  await expect.poll(() => platform.countSubscribers(practice.channel)).toBe(1);
  const asked = page.waitForResponse(/memberships/);
  const [gone] = await practice.storedUsers().then((users) => users.filter(({ last_name }) => last_name === 'Park12'));
  await platform.push(practice.channel, 'providerAvailabilityChanged', { physician_id: gone?.id, is_available: false });
  await asked;
  // NAMES still includes Park12: going off call must not take a provider off this list.
  await expectEverybody(page, providers, NAMES);
});
