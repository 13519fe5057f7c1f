/*
 * Runs the visit routes against a practice platform and checks their answers, the store they fill
 * and the requests they cause. `setUp` makes a practice for the test, signs one person in and
 * returns the API along with the practice's records. Its `lookups` lists the recorded request
 * paths that end in `bulk_show`, which is how tests prove that follow-up requests were made or
 * spared.
 */
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { DataStore } from '#/store/data-store';
import { createAPI, signIn, usePracticePlatform } from '#/testing/practice-api';
import { TestSwitches } from '../../../practice/test-switches/client';

const platform = usePracticePlatform();
/**
 * An undefined list counts as empty, so optional payload fields can be passed directly.
 */
const idsOf = (records: readonly { id: unknown }[] = []) => records.map(({ id }) => id);

/**
 * Ann and Bob both offer the `general` type, with Bob first, and the waiting visit is Ann's. Tests
 * on order and on providers rely on this arrangement.
 */
async function setUp(signedIn: 'patient' | 'ann' = 'patient') {
  const practice = await new TestSwitches(platform.origin).makePractice({
    people: { patient: {}, ann: { role: 'physician' }, bob: { role: 'physician' } },
    visitTypes: { general: { providers: ['bob', 'ann'] } },
    visits: { waiting: { state: 'submitted', provider: 'ann' } },
  });
  const api = await createAPI();
  await signIn(api, practice.people[signedIn].email);
  const { vaultID } = practice.people.patient;
  // The vault is the patient's in either case, but the access token belongs to whoever is signed
  // in, so Ann reaches the patient's vault with her own token.
  const vault = { vaultID, vaultAccessToken: practice.people[signedIn].vaultAccessToken };
  // Asks the practice anew at each call, so it covers the requests made up to that moment.
  const lookups = async () =>
    (await practice.requests()).map(({ path }) => path).filter((path) => path.endsWith('bulk_show'));
  return {
    practice,
    api,
    server: api.ombrixAPI,
    vault,
    lookups,
    visitTypeID: practice.visitTypes.general.id,
    ...practice.people,
  };
}

test("a visit brings its type, its provider and the provider's terms into the store", async () => {
  const { practice, server, patient, ann, visitTypeID } = await setUp();
  const visit = practice.visits.waiting;
  const store = new DataStore();
  await store.multiDispatchUpdate({ data: await server.getVisit({ visitID: visit.id }) });

  const { users, visits, visit_types, visit_type_memberships, phi } = store.getState().data;
  expect(visits[visit.id]?.data).toMatchObject({ state: 'submitted', patient_id: patient.id });
  // Integer-like keys of an object come in ascending order, so this relies on the patient's ID
  // being lower than Ann's. Bob is absent although he offers the type, because only the visit's
  // own provider is looked up.
  expect(Object.keys(users).map(Number)).toEqual([patient.id, ann.id]);
  expect(users[ann.id]?.data?.is_available).toBe(true);
  expect(visit_types[visitTypeID]?.data?.name).toBe(practice.visitTypes.general.name);
  expect(Object.values(visit_type_memberships).map((entry) => entry?.data?.user_id)).toEqual([ann.id]);
  expect(phi[String(visit.health_doc_id)]?.vaultID).toBe(patient.vaultID);
});

test('a glance at a visit is over after one request', async () => {
  const { practice, server, lookups } = await setUp();
  const answer = await server.getVisit({ visitID: practice.visits.waiting.id, glance: true });
  expect(answer.visit).toMatchObject({ state: 'submitted' });
  // Without `glance`, the same visit would bring lookups of its type, its membership and its
  // provider.
  expect(await lookups()).toEqual([]);
});

test('a visit fails with a lookup of its type', async () => {
  const { practice, server } = await setUp();
  // The provider lookup is the last link of the chain: the visit leads to its memberships, and
  // these to the providers. Its failure must reach the caller of `getVisit` instead of leaving a
  // visit without its provider.
  await practice.failNext('PUT /providers/bulk_show', { status: 503, body: { error: 'Try later' } });
  await expect(server.getVisit({ visitID: practice.visits.waiting.id })).rejects.toThrow('Try later');
});

test("providers come in the memberships' order, and those already loaded are not fetched", async () => {
  const { server, lookups, ann, bob, visitTypeID } = await setUp();
  const first = await server.getVisitTypeMemberships({
    visitTypeID,
    loadedProviders: [{ id: bob.id, first_name: 'Known' }],
  });
  // Bob keeps the name 'Known' from `loadedProviders`, which shows that his record was not fetched
  // again; Ann's was.
  expect(first.data.users).toMatchObject([
    { id: bob.id, first_name: 'Known' },
    { id: ann.id, first_name: 'Ann' },
  ]);
  expect(first.meta.total_visit_type_memberships).toBe(2);

  const found = await server.getVisitTypeMemberships({
    visitType: { id: visitTypeID },
    search: 'ann',
    loadedProviders: first.data.users,
  });
  expect(idsOf(found.data.users)).toEqual([ann.id]);
  // The one lookup is Ann's from the first call. The memberships' own URLs here do not end in
  // `bulk_show`, and the search finds Ann among the loaded providers.
  expect(await lookups()).toHaveLength(1);
});

test('memberships and providers that are not found are none', async () => {
  const { practice, server, ann } = await setUp();
  await practice.failNext('PUT /providers/bulk_show', { status: 404 });
  expect(await server.getProvidersBulk({ providerIDs: [ann.id] })).toEqual({ data: { users: [] }, meta: { total: 0 } });
  // No visit type has this ID; `getVisitTypeMemberships` turns the 404 into an empty result with a
  // total of 0.
  expect(await server.getVisitTypeMemberships({ visitTypeID: 999_999 })).toMatchObject({
    data: { users: [], visit_type_memberships: [] },
    meta: { total_visit_type_memberships: 0 },
  });
});

test('a patient creates a visit with a picture and books it for an open time', async () => {
  const { practice, api, server, vault, patient, bob, visitTypeID } = await setUp();
  // Asks for openings of 15 minutes, the same length as the visit booked below.
  const { times } = await server.getProviderSchedule({ practiceID: practice.id, providerID: bob.id, duration: 15 });
  const time = times.at(-1);

  const { visit, phi } = await server.createVisit({
    ...vault,
    provider: bob,
    patient,
    practiceID: practice.id,
    visitTypeID,
    healthDocument: await api.zemloxAPI.addDocument({ ...vault, document: { questions: {} } }),
    aasmState: 'unscheduled',
    attachments: [{ uri: 'data:image/png;base64,AAAA', type: 'image/png', fileName: 'my rash' }],
    time,
    estimatedDuration: 15,
  });

  // Compares text, so `time` must have the form that `format()` gives, with the offset of the
  // local zone.
  expect(dayjs(visit?.scheduled_at).format()).toBe(time);
  // The file name has its space replaced by a hyphen and gains the extension of its type: 'my
  // rash' becomes 'my-rash.png'.
  expect(phi).toContainEqual({ id: visit?.attachments?.[0]?.blob_id, vaultID: vault.vaultID, fileName: 'my-rash.png' });
  // The upper-case step is lowered for the URL, and the answer is the state reached. The list
  // below depends on this step, as the visit was created as 'unscheduled'.
  expect(await server.updateVisitState({ visitID: visit?.id, state: 'SCHEDULE' })).toBe('scheduled');
  expect(await server.getScheduledVisitsForPatients()).toMatchObject({
    visits: [{ id: visit?.id, state: 'scheduled' }],
    visit_types: [{ id: visitTypeID }],
  });
});

test('staff make an appointment and move it', async () => {
  const { practice, api, server, vault, patient, ann, bob, visitTypeID } = await setUp('ann');
  const at = (time: Dayjs) => ({
    patient,
    visitTypeID,
    date: time,
    time,
    duration_unit: 'minutes',
    duration_quantity: 20,
  });
  // Cutting to the full hour clears minutes, seconds and milliseconds, so the exact comparison of
  // `scheduled_at` below can hold.
  const start = dayjs().add(3, 'day').startOf('hour');
  const health_record = await api.zemloxAPI.addDocument({ ...vault, document: { reason: '' } });

  const { visit } = await server.scheduleVisit({ ...at(start), provider: ann, practiceID: practice.id, health_record });
  // Passing `visitID` makes this a change, which needs neither the practice nor a document.
  const moved = await server.scheduleVisit({ ...at(start.add(1, 'day')), provider: bob, visitID: visit?.id });

  expect(moved.visit).toMatchObject({ id: visit?.id, scheduled_at: start.add(1, 'day').toISOString() });
  // Bob has taken Ann's place, so she must not come along with the moved visit.
  expect(idsOf(moved.users)).toEqual([patient.id, bob.id]);
});

test('a list of ids alone needs no lookups', async () => {
  const { practice, server, lookups, ann } = await setUp('ann');
  const booked = await practice.addVisit({ state: 'scheduled', scheduled_at: dayjs().add(2, 'day').toISOString() });

  // The route's default status 'waiting' finds the submitted visit and leaves out the booked one.
  // With IDs alone there is no `visit_type_id`, so `withVisitTypeData` has nothing to look up.
  expect((await server.getVisits({ page: -1, providerID: ann.id, fields: ['id'] })).visits).toEqual([
    { id: practice.visits.waiting.id },
  ]);
  expect(idsOf((await server.getScheduledVisits({ page: -1, fields: ['id'] })).visits)).toEqual([booked.id]);
  expect(await lookups()).toEqual([]);
});

test('pages of a list follow each other without gap or repeat', async () => {
  const api = await createAPI();
  await signIn(api, 'family@example.test');
  // The filter replaces the default status 'waiting'. Page -1 raises the limit to 9999 and so
  // fetches the whole list for comparison.
  const page = (page: number) => api.ombrixAPI.getVisits({ page, filters: { status: 'completed' } });
  const [first, second, all] = await Promise.all([page(1), page(2), page(-1)]);

  // This test makes no practice of its own, so the 25 completed visits must already belong to the
  // signed-in account.
  expect(first.meta).toEqual({ total: 25, total_in_set: 25 });
  expect(idsOf([...first.visits, ...second.visits])).toEqual(idsOf(all.visits));
});
