import { WebSocket } from 'ws';
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();
const { call } = platform;

type Person = { token: string };
interface JoinAnswer {
  status: string;
  errors?: string[];
  user: { id: number; secure_authentication_token: string };
}

/** A running visit of Ann with Doc, who can invite people into it. */
async function startVisit() {
  const practice = await platform.switches.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: { ann: {}, bob: {}, doc: { role: 'physician' }, colleague: { role: 'physician' } },
    visits: { visit: { state: 'active', patient: 'ann', provider: 'doc' }, other: { state: 'active', patient: 'bob' } },
  });
  const { people, visits } = practice;
  const { doc } = people;
  const path = `/api/v3/visits/${visits.visit.id}/attendees`;
  const invite = (kind: string, target: string, by: Person = doc) => call(by, `POST ${path}`, { kind, target });

  async function openLink(target = 'guest@example.test', fields: object = { first_name: 'Gus', last_name: 'Lee' }) {
    await invite(target.includes('@') ? 'email' : 'sms', target);
    const link = (await practice.outbox()).at(-1)?.link ?? '';
    const params = Object.fromEntries(new URL(link).searchParams);
    const details = { ...fields, token: params.token, email: atob(params.email ?? '') };
    const join = (changes: object = {}, by: Person | null = null, agent = 'phone') =>
      call<JoinAnswer>(
        by,
        `POST ${path}/${params.membership_id}/join`,
        { ...details, ...changes },
        { 'user-agent': agent },
      );
    const allow = (by: Person = doc, attendee_agent = 'phone') =>
      call(by, `POST ${path}/${params.membership_id}/allow`, { attendee_agent });
    return { join, allow };
  }

  /** Somebody who has followed the link and waits. */
  async function waitAsGuest(target?: string) {
    const link = await openLink(target);
    const { user } = (await link.join()).body;
    return { ...link, id: user.id, token: user.secure_authentication_token };
  }
  const remove = (id: number, by: Person = doc, connection?: object) => call(by, `DELETE ${path}/${id}`, connection);
  const listAttendees = async (by: Person) => {
    const { body } = await call<{ data: { attributes: { status: string } }[] }>(by, `GET ${path}`);
    return body.data.map(({ attributes }) => attributes.status);
  };
  return { practice, people, visits, path, visit: visits.visit, invite, openLink, waitAsGuest, remove, listAttendees };
}

const statusOf = async (person: Person, route: string) => (await call(person, route)).status;

test.each([
  ['voice', '(503) 555-0177', /no telephone line/],
  ['sms', '555-01', /phone number is invalid/],
  ['email', 'guest@example', /email address is invalid/],
  ['email', 'ann', /takes part in the visit already/],
])('an invitation by %s to "%s" is refused with the reason', async (kind, target, reason) => {
  const { practice, invite, people } = await startVisit();
  const { status, body } = await invite(kind, target === 'ann' ? people.ann.email : target);
  expect([status, String(body.errors)]).toEqual([422, expect.stringMatching(reason)]);
  expect(await practice.outbox()).toEqual([]);
});

test('a guest sees nothing of the visit before they are let in, and little after it', async () => {
  const { people, visit, visits, waitAsGuest, listAttendees } = await startVisit();
  const guest = await waitAsGuest();
  const read = `GET /api/v2/visits/${visit.id}`;
  const inTheCall = [read, `${read}/get_tokbox`, `GET /api/v3/visits/${visit.id}/participants`];
  const ask = (routes: string[]) => Promise.all(routes.map((route) => statusOf(guest, route)));

  expect(await ask(inTheCall)).toEqual([403, 403, 403]);
  expect([
    await listAttendees(people.doc),
    await listAttendees(people.ann),
    await listAttendees(people.colleague),
  ]).toEqual([['waiting_for_permission'], [], []]);
  expect([(await guest.allow(people.ann)).status, (await guest.allow(people.colleague)).status]).toEqual([403, 403]);
  expect((await guest.allow()).status).toBe(200);

  expect(await ask(inTheCall)).toEqual([200, 200, 200]);
  const told = JSON.stringify([(await call(guest, read)).body, (await call(guest, inTheCall[2] ?? '')).body]);
  expect(told).toContain('Ann Sample');
  expect(told).not.toMatch(/dob|vault|health_doc|attachments|address|@|phone/);
  const closed = [
    `PUT /api/v2/visits/${visit.id}/transition/end`,
    `POST /api/v2/visits/${visit.id}/cancel_visit`,
    `POST /api/v2/visits/${visit.id}/add_attachments`,
    `GET /api/v2/visits/${visit.id}/summary`,
    `GET /api/v2/visits/${visits.other.id}`,
    `GET /api/v2/visits/${visits.other.id}/get_tokbox`,
    'GET /api/v2/visits',
    'POST /api/v2/visits.json',
  ];
  expect(new Set(await ask(closed))).toEqual(new Set([403]));
});

test('an invitation is for one guest and one visit, and another device is asked about again', async () => {
  const { openLink, visit } = await startVisit();
  const { join, allow } = await openLink();
  expect((await join({ first_name: '' })).body).toMatchObject({ status: 'info-needed' });
  expect((await join({ token: 'forged' })).body).toMatchObject({ status: 'invalid' });
  expect((await join({ token: '' })).body).toMatchObject({ status: 'invalid' });
  expect((await join({ email: 'other@example.test' })).body).toMatchObject({ status: 'invalid' });

  const first = { token: (await join()).body.user.secure_authentication_token };
  await allow();
  expect((await join({}, first)).body.status).toBe('allowed');
  const second = (await join()).body;
  expect(second.status).toBe('waiting_for_permission');
  const phones = [first, { token: second.user.secure_authentication_token }];
  const access = () => Promise.all(phones.map((phone) => statusOf(phone, `GET /api/v2/visits/${visit.id}/get_tokbox`)));
  expect(await access()).toEqual([200, 403]);
  await allow();
  expect(await access()).toEqual([403, 200]);
});

test('the provider lets in the device of which they were asked, and is then asked of the next', async () => {
  const { people, openLink, visit, listAttendees } = await startVisit();
  const { join, allow } = await openLink();
  const ask = async (agent: string, by?: Person) => ({
    token: (await join({}, by, agent)).body.user.secure_authentication_token,
  });
  const [phone, tablet] = [await ask('phone'), await ask('tablet')];
  const access = () =>
    Promise.all([phone, tablet].map((device) => statusOf(device, `GET /api/v2/visits/${visit.id}/get_tokbox`)));

  expect((await allow(people.doc, 'tablet')).status).toBe(422);
  await allow();
  expect(await access()).toEqual([200, 403]);
  expect(await listAttendees(people.doc)).toEqual(['allowed']);
  await ask('tablet', tablet);
  await allow(people.doc, 'tablet');
  expect(await access()).toEqual([403, 200]);
});

test('a denial is for the device that asks, and a removal for all', async () => {
  const { people, visit, waitAsGuest, remove, listAttendees } = await startVisit();
  const guest = await waitAsGuest();
  await guest.allow();
  const askOnAnotherPhone = async () => ({ token: (await guest.join()).body.user.secure_authentication_token });
  const inTheCall = () => statusOf(guest, `GET /api/v2/visits/${visit.id}/get_tokbox`);

  const denied = await askOnAnotherPhone();
  expect([await listAttendees(people.doc), await listAttendees(people.ann)]).toEqual([
    ['waiting_for_permission'],
    ['allowed'],
  ]);
  await remove(guest.id);
  expect([await inTheCall(), (await guest.join({}, denied)).body.status]).toEqual([200, 'removed']);

  await askOnAnotherPhone();
  await remove(guest.id, people.doc, { video_provider_connection_id: 'c-1' });
  expect([await inTheCall(), (await guest.join()).body.status]).toEqual([403, 'removed']);
});

test('whoever signs out waits no more, and may ask again', async () => {
  const { people, waitAsGuest, listAttendees } = await startVisit();
  const guest = await waitAsGuest();
  await call(guest, 'GET /users/sign_out.json');
  expect([await listAttendees(people.doc), (await guest.allow()).status]).toEqual([[], 422]);
  expect((await guest.join()).body.status).toBe('waiting_for_permission');
});

test("another practice's provider signs in once invited, and is a guest like any other", async () => {
  const { practice, path, waitAsGuest, openLink } = await startVisit();
  await (await waitAsGuest()).allow();
  const { eve } = (await platform.switches.makePractice({ people: { eve: { role: 'physician' } } })).people;
  const user = { email: eve.email, password: eve.password };
  const signIn = async () =>
    (await call(null, 'POST /api/v1/users/sign_in.json', { user }, { 'practice-id': String(practice.id) })).status;
  expect(await signIn()).toBe(401);
  const { join, allow } = await openLink(eve.email, {});
  expect(await signIn()).toBe(200);
  await join({}, eve);
  await allow();
  const told = JSON.stringify((await call(eve, `GET ${path}`)).body);
  expect(told).toContain('Gus Lee');
  expect(told).not.toContain('guest@example.test');
});

test('an account is joined only by its holder, and never by its address', async () => {
  const { people, openLink } = await startVisit();
  const { join } = await openLink(people.bob.email, {});
  expect((await join()).body.status).toBe('login');
  expect((await join({}, people.ann)).body.status).toBe('login');
  expect((await join({}, people.bob)).body).toMatchObject({
    status: 'waiting_for_permission',
    user: { id: people.bob.id, secure_authentication_token: people.bob.token },
  });
  expect((await join({ token: '' })).body.status).toBe('info-needed');
  expect((await join({ token: '', password: 'wrong' })).status).toBe(401);
});

test('only the provider removes others, whose connection and video token then end', async () => {
  const { people, visit, waitAsGuest, remove } = await startVisit();
  const guest = await waitAsGuest();
  await guest.allow();
  const { body } = await call<{ session: string; token: string }>(guest, `GET /api/v2/visits/${visit.id}/get_tokbox`);
  const join = () =>
    new Promise<string[]>((resolve) => {
      const socket = new WebSocket(`${platform.switches.origin.replace('http', 'ws')}/video`);
      const kinds: string[] = [];
      socket.on('open', () =>
        socket.send(JSON.stringify({ kind: 'join', sessionId: body.session, token: body.token })),
      );
      socket.on('message', (message: Buffer) => {
        kinds.push(JSON.parse(message.toString()).kind);
        if (kinds[0] === 'joined' && kinds.length === 1) void remove(guest.id);
      });
      socket.on('close', () => resolve(kinds));
    });

  expect([(await remove(guest.id, people.ann)).status, (await remove(people.ann.id, guest)).status]).toEqual([
    403, 403,
  ]);
  expect((await remove(people.ann.id)).status).toBe(422);
  expect(await join()).toEqual(['joined', 'expelled']);
  expect(await join()).toEqual(['refused']);
  expect((await guest.join()).body.status).toBe('removed');
});

test('the end of the visit turns waiting guests away, and keeps on record who was there', async () => {
  const { people, visit, waitAsGuest, listAttendees } = await startVisit();
  const [admitted, waiting] = [await waitAsGuest(), await waitAsGuest('(503) 555-0177')];
  await admitted.allow();
  await call(people.doc, `PUT /api/v2/visits/${visit.id}/transition/end`);

  expect(await listAttendees(people.ann)).toEqual(['allowed']);
  expect((await call(admitted, `GET /api/v2/visits/${visit.id}`)).body).toMatchObject({
    visit: { state: 'completed' },
  });
  expect(await statusOf(admitted, `GET /api/v2/visits/${visit.id}/get_tokbox`)).toBe(422);
  expect([(await waiting.join()).body.status, (await waiting.allow()).status]).toEqual(['ended', 422]);
});
