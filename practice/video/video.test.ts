import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { MessageFromRoom } from '#/phone/video/room-protocol';
import { type RunningPracticePlatform, startPracticePlatform } from '../platform';
import { TestSwitches } from '../test-switches/client';

let platform: RunningPracticePlatform;
beforeAll(async () => {
  platform = await startPracticePlatform({ port: 0 });
});
afterAll(() => platform.close());

const makePractice = () =>
  new TestSwitches(platform.origin).makePractice({
    people: { patient: {}, stranger: {}, provider: { role: 'physician' } },
    visits: {
      live: { state: 'active', patient: 'patient' },
      other: { state: 'active', patient: 'stranger' },
      over: { state: 'completed', patient: 'patient' },
    },
  });

const askForAccess = (person: { token: string }, visit: { id: number }) =>
  fetch(`${platform.origin}/api/v2/visits/${visit.id}/get_tokbox`, {
    headers: { 'Secure-Authentication-Token': person.token },
  });

async function getAccess(
  person: { token: string },
  visit: { id: number },
): Promise<{ session: string; token: string }> {
  return (await askForAccess(person, visit)).json();
}

async function join({ session, token }: { session: string; token: string }) {
  const socket = new WebSocket(`${platform.origin.replace('http', 'ws')}/video`);
  const inbox: MessageFromRoom[] = [];
  socket.on('message', (message: Buffer) => inbox.push(JSON.parse(message.toString())));
  await once(socket, 'open');

  const send = (message: object) => socket.send(JSON.stringify(message));
  async function receive(kind: MessageFromRoom['kind']) {
    while (!inbox.some((message) => message.kind === kind)) await once(socket, 'message');
    return inbox.find((message) => message.kind === kind);
  }
  send({ kind: 'join', sessionId: session, token });
  return { send, receive };
}

test('only the people of a visit that is not over get a token', async () => {
  const { people, visits } = await makePractice();
  const answers = await Promise.all([
    askForAccess(people.patient, visits.live),
    askForAccess({ token: '' }, visits.live),
    askForAccess(people.stranger, visits.live),
    askForAccess(people.patient, visits.over),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([200, 401, 403, 422]);
});

test("a token opens its own visit's room alone", async () => {
  const { people, visits } = await makePractice();
  const { session } = await getAccess(people.patient, visits.live);
  const { token } = await getAccess(people.stranger, visits.other);
  for (const tried of [token, 'made-up']) {
    expect(await (await join({ session, token: tried })).receive('refused')).toBeDefined();
  }
});

test('a signal reaches everybody with the stamp of its token, whatever its sender claims', async () => {
  const { people, visits } = await makePractice();
  const provider = await join(await getAccess(people.provider, visits.live));
  await provider.receive('joined');
  const patient = await join(await getAccess(people.patient, visits.live));

  patient.send({
    kind: 'signal',
    signal: { type: 'mute', data: '{}', from: { data: `user_id=${people.provider.id}` } },
  });
  const from = { data: `user_id=${people.patient.id};visit_id=${visits.live.id};role=patient` };
  for (const receiver of [provider, patient]) {
    expect(await receiver.receive('signal')).toMatchObject({ signal: { type: 'mute', data: '{}', from } });
  }
});

test('somebody who comes back before the old socket has died leaves no second stream behind', async () => {
  const { people, visits } = await makePractice();
  const access = await getAccess(people.patient, visits.live);
  const patient = await join(access);
  patient.send({ kind: 'publish', hasAudio: true, hasVideo: false });
  await patient.receive('published');

  const provider = await join(await getAccess(people.provider, visits.live));
  expect(await provider.receive('streamCreated')).toMatchObject({ stream: { hasAudio: true, hasVideo: false } });
  await join(access);
  expect(await provider.receive('streamDestroyed')).toBeDefined();
});
