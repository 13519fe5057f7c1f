import type { Visit, VisitState } from '../data/visit';
import { DAY } from '../data/zoned-dates';
import type { VisitPlan } from '../test-switches/plans';
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();
const { call } = platform;

async function makePractice(visit: VisitPlan = { state: 'completed' }) {
  const practice = await platform.switches.makePractice({
    people: {
      ann: {},
      bob: {},
      doc: { role: 'physician', timezone: 'America/New_York' },
      colleague: { role: 'physician' },
    },
    visits: { visit },
  });
  const { people } = practice;
  type Person = keyof typeof people;

  return Object.assign(practice, {
    step: (person: Person, visitID: number, name: string) =>
      call(people[person], `PUT /api/v2/visits/${visitID}/transition/${name}`),

    create: (person: Person, fields: object) =>
      call<{ visit: { visit: Visit } }>(people[person], 'POST /api/v2/visits.json', {
        health_doc: { document_id: 'intake' },
        practice_id: practice.id,
        patient_id: people[person].id,
        preferred_physician_id: people.doc.id,
        visit_type_id: practice.visitTypes.general.id,
        aasm_state: 'unsubmitted',
        ...fields,
      }),

    async freeTimes(begin: string, days: number) {
      const query = `begin_date=${begin}&number_of_days=${days}&visit_duration=15`;
      const route = `GET /api/v2/practices/${practice.id}/members/${people.doc.id}/appointment_times?${query}`;
      return (await call<{ times: string[] }>(people.ann, route)).body.times;
    },
  });
}

test('a visit is walked from its request to its end, which both sides may send', async () => {
  const { create, step } = await makePractice();
  const { id } = (await create('ann', {})).body.visit.visit;
  const walk = [
    ['ann', 'submit'],
    ['doc', 'confirm'],
    ['doc', 'initiate'],
    ['ann', 'start'],
    ['doc', 'end'],
    ['ann', 'end'],
  ] as const;

  const states = [];
  for (const [person, name] of walk) states.push((await step(person, id, name)).body.state);
  expect(states).toEqual(['submitted', 'confirmed', 'pending', 'active', 'completed', 'completed']);
});

test.each<[VisitState, 'ann' | 'doc' | 'colleague', string, number]>([
  ['submitted', 'ann', 'confirm', 403],
  ['submitted', 'colleague', 'confirm', 403],
  ['submitted', 'ann', 'start', 422],
  ['pending', 'doc', 'start', 403],
  ['canceled', 'doc', 'confirm', 422],
  ['completed', 'ann', 'cancel', 422],
  ['unscheduled', 'ann', 'schedule', 422],
])('on a %s visit, %s is refused "%s"', async (state, person, name, status) => {
  const practice = await makePractice({ state });
  expect((await practice.step(person, practice.visits.visit.id, name)).status).toBe(status);
  expect(await practice.storedVisits()).toMatchObject([{ state }]);
});

test('no visit is filed for somebody else', async () => {
  const { create, people } = await makePractice();
  expect((await create('bob', { patient_id: people.ann.id })).status).toBe(403);
});

test('of two patients who chose one time, only the first gets it', async () => {
  const { create, step, freeTimes } = await makePractice();
  const date = new Date(Date.now() + 3 * DAY).toISOString().slice(0, 10);
  const wanted = { aasm_state: 'unscheduled', date, time: '21:30 +05:30', estimated_duration_in_minutes: 15 };
  const instant = `${date}T16:00:00.000Z`;
  const first = (await create('ann', wanted)).body.visit.visit;
  const second = (await create('bob', wanted)).body.visit.visit;
  expect(first.scheduled_at).toBe(instant);
  expect(await freeTimes(date, 1)).toContain(instant);

  expect((await step('ann', first.id, 'schedule')).status).toBe(200);
  const refused = { status: 422, body: { error_codes: ['time-not-available'] } };
  expect(await step('bob', second.id, 'schedule')).toMatchObject(refused);
  expect(await freeTimes(date, 1)).not.toContain(instant);
  expect((await create('bob', { ...wanted, time: '07:00 +00:00' })).status).toBe(422);
});

test("free times follow the provider's clock across a clock change", async () => {
  const { freeTimes } = await makePractice();
  const firstOn = async (date: string) => (await freeTimes(`${date}T06:00:00Z`, 1))[0];
  expect(await firstOn('2060-03-13')).toBe('2060-03-13T13:00:00.000Z');
  expect(await firstOn('2060-03-14')).toBe('2060-03-14T12:00:00.000Z');
});

test('who waits for anybody is for those who offer the visit on the terms agreed to, until handed to one of them', async () => {
  const { people, visits } = await platform.switches.makePractice({
    people: {
      ann: {},
      quoted: { role: 'physician' },
      equal: { role: 'physician' },
      dearer: { role: 'physician' },
      other: { role: 'physician' },
    },
    visitTypes: { general: { providers: { quoted: {}, equal: {}, dearer: { billing_default_price_cents: 9900 } } } },
    visits: {
      now: { state: 'submitted', prefers_first_available: true },
      // An appointment is with its provider.
      due: { state: 'submitted', prefers_first_available: true, scheduled_at: new Date().toISOString() },
    },
  });
  const { quoted, equal, dearer, other } = people;
  const list = async (person: { id: number; token: string }) => {
    const { body } = await call<{ visits: Visit[] }>(person, `GET /api/v2/visits?status=waiting&provider=${person.id}`);
    return body.visits.map(({ id }) => id);
  };
  const listAll = () => Promise.all([quoted, equal, dearer, other].map(list));
  const { now, due } = visits;
  expect(await listAll()).toEqual([[now.id, due.id], [now.id], [], []]);
  const step = async (person: { token: string }, name: string) =>
    (await call(person, `PUT /api/v2/visits/${now.id}/transition/${name}`)).status;
  expect([await step(dearer, 'confirm'), await step(other, 'confirm')]).toEqual([403, 403]);
  expect([await step(equal, 'confirm'), await step(equal, 'requeue')]).toEqual([200, 200]);
  expect(await listAll()).toEqual([[now.id, due.id], [now.id], [], []]);

  const handedTo = { preferred_physician_id: equal.id };
  await call(equal, `PUT /api/v2/visits/${now.id}/reassign_visit_preferred_physician`, handedTo);
  expect(await listAll()).toEqual([[due.id], [now.id], [], []]);
  expect(await step(quoted, 'confirm')).toBe(403);
});

test("a visit lasts as long as its provider's do, else its practice's, and others may know", async () => {
  const practice = await platform.switches.makePractice({
    preferences: { estimated_duration_in_minutes: 30 },
    people: {
      ann: {},
      usual: { role: 'physician' },
      slow: { role: 'physician', preferences: { estimated_duration_in_minutes: 45, locale: 'ru' } },
    },
    visits: { usual: { state: 'submitted', provider: 'usual' }, slow: { state: 'submitted', provider: 'slow' } },
  });
  const { ann, slow } = practice.people;
  const minutes = (await practice.storedVisits()).map((visit) => visit.estimated_duration_in_minutes);
  expect(minutes).toEqual([30, 45]);
  const { body } = await call<{ data: { attributes: { preferences: object[] } }[] }>(
    ann,
    'PUT /api/v3/providers/bulk_show',
    { ids: [slow.id] },
  );
  expect(body.data[0]?.attributes.preferences).toMatchObject([{ name: 'estimated_duration_in_minutes', value: 45 }]);
});

test('a scheduled visit turns impending when its time comes', async () => {
  const practice = await makePractice({ state: 'scheduled', scheduled_at: new Date().toISOString() });
  while ((await practice.storedVisits())[0]?.state === 'scheduled')
    await new Promise((resolve) => setTimeout(resolve, 50));
  expect((await practice.step('ann', practice.visits.visit.id, 'begin_impending')).body.state).toBe('submitted');
});

test('the waiting room pages by 20, longest wait first', async () => {
  const practice = await makePractice();
  const ids = [];
  for (let count = 0; count < 23; count++) ids.push((await practice.addVisit({ state: 'submitted' })).id);

  const { body } = await call(practice.people.doc, 'GET /api/v2/visits?status=waiting&offset=2');
  expect(body).toMatchObject({ visits: ids.slice(20).map((id) => ({ id })), meta: { total: 23, total_in_set: 23 } });
});

test("a partner's visit type is offered once the patient has joined, and makes the visit the partner's", async () => {
  const partner = await platform.switches.makePractice({ people: { doc: { role: 'physician' } } });
  const home = await platform.switches.makePractice({
    preferences: { accessible_practices: [partner.handle] },
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { draft: { state: 'unsubmitted' } },
  });
  const { ann } = home.people;
  const visit = `/api/v2/visits/${home.visits.draft.id}`;
  const countTypes = async () => (await platform.call<{ data: [] }>(ann, 'GET /api/v3/visit_types')).body.data.length;
  const statusOf = async (route: string, body?: object) => (await platform.call(ann, route, body)).status;
  const changeType = () => statusOf(`PUT ${visit}/update_visit_type`, { visit_type_id: partner.visitTypes.general.id });
  expect([await countTypes(), await changeType()]).toEqual([1, 422]);

  const consent = { content: 'I agree', practice_id: partner.id, user_id: ann.id };
  await statusOf(`POST /api/v2/current_user/${ann.id}/add_practice`, { consent });
  expect([await countTypes(), await changeType()]).toEqual([2, 200]);
  expect(await statusOf(`PUT ${visit}/transition/submit`)).toBe(422);

  await statusOf(`POST ${visit}/update_preferred_physician`, { preferred_physician_id: partner.people.doc.id });
  expect(await statusOf(`PUT ${visit}/transition/submit`)).toBe(200);
  expect((await platform.call(partner.people.doc, `GET ${visit}`)).status).toBe(200);
  expect((await platform.call(home.people.doc, `GET ${visit}`)).status).toBe(403);
});

test("a transferred visit's answers still follow it to another patient", async () => {
  const { people, visits } = await platform.switches.makePractice({
    people: { ann: { stage: 'registered' }, kid: { guarantor: 'ann' }, doc: { role: 'physician' } },
    visits: { draft: { state: 'unscheduled', patient: 'ann', needs_patient_confirmation: true } },
  });
  const { ann, kid } = people;
  const { id, health_doc_id } = visits.draft;
  expect((await platform.call(ann, `POST /api/v2/visits/${id}/transfer_to_new_dependent`)).status).toBe(200);
  await platform.call(ann, `PUT /api/v2/visits/${id}/update_patient`, { patient_id: kid.id });

  const authorization = `Basic ${btoa(ann.vaultAccessToken)}`;
  const document = `GET /vault/v1/vaults/${kid.vaultID}/documents/${health_doc_id}`;
  expect((await platform.call(null, document, undefined, { authorization })).status).toBe(200);
});
