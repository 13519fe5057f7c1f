/*
 * Drives real pusher-js clients against the running test platform and checks who gets into which
 * channel and what they hear there. A test makes its own practice, connects clients for the people
 * it needs and waits for their subscriptions to be confirmed or refused. Every private
 * subscription is authorised through the platform's HTTP route with that person's token, so the
 * access rules are tested along with the delivery. The clients share one list, which is emptied
 * after each test.
 */
import Pusher from 'pusher-js';
import { useTestPlatform } from '../test-switches/test-platform';
import { chatChannel } from './channels';

const platform = useTestPlatform();
const SUBSCRIBED = 'pusher:subscription_succeeded';

const clients: Pusher[] = [];
// Taking the clients out with splice(0) leaves the list empty, so the next test starts without
// them. A client that stayed connected would hold its socket open, and reconnect, beyond its own
// test.
afterEach(() => {
  for (const client of clients.splice(0)) client.disconnect();
});

/** With `forgeFor`, the client presents the authorisation of that channel for every other. */
function connect(person: { token: string }, forgeFor?: string): Pusher {
  const { hostname, port } = new URL(platform.switches.origin);
  // Plain ws as the single transport makes the client use wsHost and wsPort as given and keeps it
  // from falling back to HTTP.
  const client = new Pusher('practice', {
    cluster: '',
    wsHost: hostname,
    wsPort: Number(port),
    forceTLS: false,
    enabledTransports: ['ws'],
    channelAuthorization: {
      // The library calls this before it subscribes to a private or presence channel. With
      // `forgeFor` only the name in the request changes: the client still subscribes to
      // `channelName`, but with a signature made for the other channel. An answer other than 200
      // becomes an error, which the library reports on the channel as pusher:subscription_error.
      customHandler({ socketId, channelName }, done) {
        const request = { socket_id: socketId, channel_name: forgeFor ?? channelName };
        void platform
          .call<{ auth: string }>(person, 'POST /api/v2/pusher/auth', request)
          .then(({ status, body }) =>
            status === 200 ? done(null, body) : done(new Error(`Refused with ${status}`), null),
          );
      },
    },
  });
  clients.push(client);
  return client;
}

/**
 * Resolves with the data of the first such event after the call; later ones change nothing. Events
 * are not kept for late listeners, so call this before whatever sets the event off. If the event
 * never comes, the test ends by its timeout.
 */
function next(source: { bind(event: string, listener: (data: unknown) => void): unknown }, event: string) {
  return new Promise((resolve) => source.bind(event, resolve));
}

/**
 * Two patients with a visit each: bob is an outsider to ann's visit, yet has a visit of his own
 * whose channel he can get signed.
 */
const makePractice = () =>
  platform.switches.makePractice({
    people: { ann: {}, bob: {}, doc: { role: 'physician' } },
    visits: { anns: { state: 'active', patient: 'ann' }, bobs: { state: 'submitted', patient: 'bob' } },
  });

test("a visit's step is pushed to its practice", async () => {
  const { people, visits, channel: name } = await makePractice();
  const channel = connect(people.doc).subscribe(name);
  await next(channel, SUBSCRIBED);

  // Bound before the request, since the push may arrive ahead of the HTTP answer.
  const pushed = next(channel, 'visitStateChanged');
  await platform.call(people.bob, `POST /api/v2/visits/${visits.bobs.id}/cancel_visit`);
  expect(await pushed).toMatchObject({ visit_id: visits.bobs.id, to_state: 'canceled', initiator_id: people.bob.id });
});

test("the people of a visit hear each other's client events", async () => {
  const { people, visits } = await makePractice();
  const patientSide = connect(people.ann).subscribe(chatChannel(visits.anns));
  const providerSide = connect(people.doc).subscribe(chatChannel(visits.anns));
  // Both sides have to be subscribed first: an event triggered earlier would be lost to the
  // provider.
  await Promise.all([next(patientSide, SUBSCRIBED), next(providerSide, SUBSCRIBED)]);

  const heard = next(providerSide, 'client-typingNotice');
  // Client events need the prefix client- and are not sent back to the client that triggers them,
  // so it is the other side that listens.
  patientSide.trigger('client-typingNotice', { isTyping: true });
  expect(await heard).toEqual({ isTyping: true });
});

test("an outsider gets into a visit's channel neither by asking nor with another channel's signature", async () => {
  const { people, visits } = await makePractice();
  const closed = chatChannel(visits.anns);
  // The first client is refused by the authorisation route. The second gets a valid signature for
  // bob's own visit and presents it for ann's, so there the refusal must come from the push
  // server's check of the signature.
  for (const client of [connect(people.bob), connect(people.bob, chatChannel(visits.bobs))]) {
    await next(client.subscribe(closed), 'pusher:subscription_error');
  }
  // Counted on the server, because an error seen by the client alone would not show that no
  // subscription was kept.
  expect(await platform.switches.countSubscribers(closed)).toBe(0);
});

test('a guest who was removed hears nothing more of the chat', async () => {
  const practice = await platform.switches.makePractice({
    preferences: { multiparty_visits_enabled: true },
    people: { ann: {}, doc: { role: 'physician' } },
    visits: { visit: { state: 'active' } },
  });
  const { doc } = practice.people;
  const attendees = `/api/v3/visits/${practice.visits.visit.id}/attendees`;
  await platform.call(doc, `POST ${attendees}`, { kind: 'sms', target: '5035550177' });
  // The invitation's link carries all that the guest needs to join. The address in it is base64,
  // hence atob in the request below.
  const {
    membership_id,
    token,
    email = '',
  } = Object.fromEntries(new URL((await practice.outbox())[0]?.link ?? '').searchParams);
  const { body } = await platform.call<{ user: { id: number; secure_authentication_token: string } }>(
    null,
    `POST ${attendees}/${membership_id}/join`,
    { token, email: atob(email) },
  );
  await platform.call(doc, `POST ${attendees}/${membership_id}/allow`);

  const chat = chatChannel(practice.visits.visit);
  // Each call connects a new client, so the second one has to ask for authorisation again.
  const join = (event: string) =>
    next(connect({ token: body.user.secure_authentication_token }).subscribe(chat), event);
  await join(SUBSCRIBED);
  expect(await platform.switches.countSubscribers(chat)).toBe(1);
  // Removal has to do two things: end the open subscription, so the count falls from 1 to 0, and
  // refuse the guest's next attempt.
  await platform.call(doc, `DELETE ${attendees}/${body.user.id}`);
  expect(await platform.switches.countSubscribers(chat)).toBe(0);
  await join('pusher:subscription_error');
});

test("a person's own channel is closed to all but them and their guarantor", async () => {
  const { people } = await platform.switches.makePractice({
    people: { ann: {}, kid: { guarantor: 'ann' }, bob: {}, doc: { role: 'physician' } },
  });
  // The doc's refusal shows that working at the practice opens nobody's personal channel, while
  // ann gets in as kid's guarantor.
  const hear = (person: { token: string }, event: string) => next(connect(person).subscribe(people.kid.channel), event);
  await hear(people.ann, SUBSCRIBED);
  await hear(people.bob, 'pusher:subscription_error');
  await hear(people.doc, 'pusher:subscription_error');
});

test('a dropped client comes back by itself', async () => {
  const { ann } = (await makePractice()).people;
  const channel = connect(ann).subscribe(ann.channel);
  await next(channel, SUBSCRIBED);

  // The first success has already fired, so this promise can only stand for the renewed
  // subscription. The client reconnects and subscribes again without help from the test, and the
  // push afterwards shows that the new connection also delivers.
  const subscribedAgain = next(channel, SUBSCRIBED);
  expect(await platform.switches.dropConnections(ann)).toBe(1);
  await subscribedAgain;
  const pushed = next(channel, 'userSignOut');
  await platform.switches.push(ann.channel, 'userSignOut', { user_id: ann.id });
  expect(await pushed).toEqual({ user_id: ann.id });
});
