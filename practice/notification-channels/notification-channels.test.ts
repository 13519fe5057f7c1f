/*
 * Follows one text message channel through the HTTP routes, with a second person attempting to
 * delete it. The steps depend on their order: the channel is added, changed, listed and deleted,
 * after which the defaults alone must remain.
 */
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();

interface Channel {
  id: number;
  kind: string;
  target: string | null;
  is_active: boolean;
}

test('people add, change and remove channels of their own, and keep the default ones', async () => {
  const { people } = await platform.switches.makePractice({ people: { ann: {}, bob: {} } });
  const call = (route: string, body?: object, who = people.ann) => platform.call<Channel>(who, route, body);
  const list = async () => {
    const answer = await platform.call<{ current_user: { notification_channels: Channel[] } }>(
      people.ann,
      'GET /api/v2/current_user',
    );
    return answer.body.current_user.notification_channels;
  };
  // Defaults are created in the order of the kinds, so email comes first. Its stored target is
  // null; the address expected here is filled in from the user.
  const [email] = await list();
  expect(email).toMatchObject({ kind: 'email', target: people.ann.email, is_active: true });
  expect((await call(`DELETE /api/v2/notification_channels/${email?.id}`)).status).toBe(422);

  const create = (target: string) =>
    call('POST /api/v2/notification_channels', { kind: 'sms', target, default: false, is_active: true });
  // Three digits are no telephone number, so nothing is added.
  expect((await create('555')).status).toBe(422);
  const { id } = (await create('5035550177')).body;
  expect((await call(`DELETE /api/v2/notification_channels/${id}`, undefined, people.bob)).status).toBe(403);
  await call(`PUT /api/v2/notification_channels/${id}`, { target: '5035550178', is_active: false });
  expect(await list()).toContainEqual(expect.objectContaining({ id, target: '5035550178', is_active: false }));
  await call(`DELETE /api/v2/notification_channels/${id}`);
  // One default each for email, sms and voice.
  expect(await list()).toHaveLength(3);
});
