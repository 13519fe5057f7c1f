/*
 * Plays quick visits through the platform's HTTP API, from the provider opening one to guests
 * asking, being let in or refused, and the end. startQuickVisit makes a new practice with one
 * visit and returns helpers tied to it, so that a test only says who acts. Whether somebody is
 * really in the call is judged by the status of get_tokbox, not by what the other answers claim.
 */
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();
const { call } = platform;

type Person = { token: string };
/**
 * All optional, because the answer depends on who asks: strangers get none of these, guests get
 * `state`, and only the provider gets `dynamic_data`.
 */
interface Initial {
  data: { id?: number; state?: string; dynamic_data?: { attendees: Record<string, unknown[]> } };
}

/**
 * A complete form that is accepted as it stands. Tests replace single fields, so a refusal can be
 * put down to the replaced one.
 */
const GUEST = {
  acceptedOmbrixTerms: true,
  acceptedPracticeTerms: true,
  email: 'gus@example.test',
  fullName: 'Gus Lee',
};

async function startQuickVisit(quickvisits_enabled = true) {
  const practice = await platform.switches.makePractice({
    preferences: { quickvisits_enabled },
    people: { ann: {}, doc: { role: 'physician' }, colleague: { role: 'physician' } },
  });
  const { ann, doc } = practice.people;
  // The visit names doc as its provider whoever sends the request, which is how a colleague's
  // attempt becomes one made for somebody else. `changes` comes last and can override any field.
  const create = (attendees: object, by: Person = doc, changes: object = {}) =>
    call<{ visit: { visit_id: number; obfuscated_id: string } }>(by, 'POST /api/v2/visits.json', {
      kind: 'quick',
      aasm_state: 'submitted',
      attendees,
      practice_id: practice.id,
      preferred_physician_id: doc.id,
      ...changes,
    });
  const { visit } = (await create({ existing: [ann.id], new: [] })).body;
  // There is no visit when the practice has quick visits switched off, and the last test relies on
  // getting this far without an error.
  const path = `/api/v2/visits/${visit?.obfuscated_id}`;

  // Without `by` a stranger joins. With an earlier guest's token it is the same device following
  // the link again.
  async function join(changes: object = {}, by: Person | null = null) {
    const { status, body } = await call<{ user_data?: { token: string } }>(by, `POST ${path}/join_quick_visit`, {
      ...GUEST,
      ...changes,
    });
    return { status, token: body.user_data?.token ?? '' };
  }
  const initial = (by: Person | null) => call<Initial>(by, `GET ${path}/get_quick_initial`);
  // Read from the provider's own answer, the only one that lists attendees. Tests match the ids to
  // their guests by the order of joining.
  const listWaiting = async () => {
    const { waiting_to_join = [] } = (await initial(doc)).body.data.dynamic_data?.attendees ?? {};
    return (waiting_to_join as { id: number }[]).map(({ id }) => id);
  };
  const decide = (step: 'permit' | 'deny', attendee_id: number | undefined, by: Person = doc) =>
    call(by, `POST ${path}/${step}_attendee`, { attendee_id });
  // Asks by the numeric id, unlike the helpers that use the link's path. The tests expect 200 for
  // an admitted guest, 403 for those outside and 422 once the visit has ended.
  const videoStatus = async (by: Person) => (await call(by, `GET /api/v2/visits/${visit.visit_id}/get_tokbox`)).status;
  return { practice, people: practice.people, visit, path, create, join, initial, listWaiting, decide, videoStatus };
}

test('the link tells whose visit it is and nothing else, and its id is the only key', async () => {
  const { practice, visit, initial, people } = await startQuickVisit();
  const answer = { physician_name: people.doc.fullName, physician_avatar_url: null, practice_handle: practice.handle };
  expect((await initial(null)).body.data).toEqual(answer);
  // Ann is the patient the visit was made for, but she hasn't joined and so gets a stranger's
  // answer. toEqual would fail on any further field, such as an id.
  expect((await initial(people.ann)).body.data).toEqual(answer);
  expect((await call(null, `GET /api/v2/visits/${visit.visit_id}/get_quick_initial`)).status).toBe(404);
  expect(await practice.outbox()).toMatchObject([
    { kind: 'quick_visit', to: people.ann.email, link: `ombrix://launch?quickVisitID=${visit.obfuscated_id}` },
  ]);
});

test('each guest gets into the call after their own admission alone, and nobody else learns of them', async () => {
  const { people, join, listWaiting, decide, videoStatus, visit, initial } = await startQuickVisit();
  const { ann, doc, colleague } = people;
  // The patient whom the visit is meant for joins by the link like anybody, and the same address opens no account.
  const guests = [await join({ email: ann.email }), await join({ email: ann.email })];
  // Both guests gave the same name and address, so only their place in the list tells them apart.
  const [first, second] = await listWaiting();
  expect(await Promise.all([ann, ...guests].map(videoStatus))).toEqual([403, 403, 403]);
  expect((await call(guests[0] ?? null, 'GET /api/v3/current_user')).body).not.toMatchObject({ data: { id: ann.id } });
  // Deciding belongs to the visit's own provider: neither another physician of the practice nor a
  // waiting guest may do it.
  expect((await decide('permit', first, colleague)).status).toBe(403);
  expect((await decide('permit', first, guests[0])).status).toBe(403);
  expect(
    (await call(colleague, `GET /api/v2/visits/${visit.visit_id}/attendee_for_visit?user_id=${first}`)).status,
  ).toBe(403);

  await decide('permit', first);
  // Only the middle of the three changes, from 403 to 200: ann and the second guest stay out
  // although the visit is now active.
  expect(await Promise.all([ann, ...guests].map(videoStatus))).toEqual([403, 200, 403]);
  expect((await initial(guests[1] ?? null)).body.data).toMatchObject({ state: 'pending' });
  await decide('deny', second);
  expect((await initial(guests[1] ?? null)).body.data).toMatchObject({ state: 'canceled' });
  // Finding the provider's name shows that the guest really got the visit, so the check for the
  // patient's data isn't passed by an empty answer.
  const told = JSON.stringify((await call(guests[0] ?? null, `GET /api/v2/visits/${visit.visit_id}`)).body);
  expect(told).toContain(doc.fullName);
  expect(told).not.toMatch(/Ann Sample|vault|health_doc|dob/);
});

test('whoever signs out waits no more, and an ended visit takes nobody in', async () => {
  const { people, path, join, initial, listWaiting, decide, videoStatus } = await startQuickVisit();
  // The inner guest joins first and the outer call joins again with their token, which withdraws
  // the first application. Three joins therefore leave two people waiting.
  const gone = await join({}, await join());
  const present = await join();
  const [goneID, presentID] = await listWaiting();
  await call(gone, 'GET /users/sign_out.json');
  expect(await listWaiting()).toEqual([presentID]);
  // The provider may still hold the id of a guest who has just left. Using it is refused rather
  // than bringing the guest back.
  expect((await decide('permit', goneID)).status).toBe(422);

  await decide('permit', presentID);
  expect((await call(people.doc, `POST ${path}/complete_quick_visit`)).body).toMatchObject({ state: 'completed' });
  // The end holds for a newcomer, for a stranger opening the link and for the guest who had been
  // let in.
  expect([(await join()).status, (await initial(null)).status, await videoStatus(present)]).toEqual([422, 422, 422]);
});

test.each([
  ['terms', { acceptedOmbrixTerms: false }],
  ['a name', { fullName: ' ' }],
  ['an address', { email: 'gus@example' }],
])('nobody joins without %s', async (_missing, changes) => {
  // The empty list matters as much as the status: a refused form must not leave a guest behind.
  const { join, listWaiting } = await startQuickVisit();
  expect([(await join(changes)).status, await listWaiting()]).toEqual([422, []]);
});

test('only a provider of a practice with quick visits starts one, for themselves', async () => {
  const { create, people } = await startQuickVisit();
  const typed = { existing: [], new: [{ first_name: 'Eve', last_name: 'Moss', email: 'eve@example.test' }] };
  const statusOf = async (answer: ReturnType<typeof create>) => (await answer).status;
  // In order: doc for themselves, a patient, a colleague naming doc as provider, an incomplete
  // address, and a colleague chosen as the patient. The last gives 403 and not 422 because access
  // to the person is checked before their role.
  expect([
    await statusOf(create(typed)),
    await statusOf(create(typed, people.ann)),
    await statusOf(create(typed, people.colleague)),
    await statusOf(create({ existing: [], new: [{ first_name: 'Eve', last_name: 'Moss', email: 'eve' }] })),
    await statusOf(create({ existing: [people.colleague.id], new: [] })),
  ]).toEqual([200, 403, 403, 422, 403]);
  expect((await startQuickVisit(false)).visit).toBeUndefined();
});
