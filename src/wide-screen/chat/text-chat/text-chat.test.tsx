import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react-native';
import { View } from 'react-native';
import type { UserRecord } from '#/core/records/user';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { initializePusherService, subscribeToChannel } from '#/push/push-service';
import { signIn, usePracticePlatform } from '#/testing/practice-api';
import { usePushServer } from '#/testing/push';
import { createStandInApplication } from '#/testing/stand-in-application';
import { TestSwitches } from '../../../../practice/test-switches/client';
import { TextChat } from './text-chat';

const platform = usePracticePlatform();
usePushServer(platform);

let logs: jest.SpyInstance[];
beforeEach(() => {
  const names = ['log', 'info', 'warn', 'error'] as const;
  logs = names.map((name) => jest.spyOn(console, name).mockImplementation(() => {}));
});
afterEach(() => jest.restoreAllMocks());

const until = (check: () => unknown) => waitFor(check, { timeout: 10_000, interval: 10 });

/** An application that talks to the platform, and listens there like the app in a visit. */
async function startClient(visit: { id: number; obfuscated_id: string }, people: UserRecord[], email: string) {
  const standIn = createStandInApplication();
  const { api, store } = standIn;
  const app = Object.assign(standIn, { getStore: () => store, emit: jest.fn() });
  await api.start();
  const pusher = initializePusherService({ app, pusherKey: 'local' });
  app.getPushChannel.mockImplementation((name: string) => pusher.channel(name));
  await until(() => expect(pusher.connection.state).toBe('connected'));

  const user = await signIn(api, email);
  const session = { masterUserID: user.id, currentUserID: user.id, visit: { visitID: visit.id } };
  const { id, obfuscated_id } = visit;
  await store.multiDispatchUpdate({
    data: { users: [...people, user], visits: [{ id, obfuscated_id, state: 'active' }], session },
  });
  const channels = [
    [user.notification_channel ?? '', 'user'],
    [`presence-visit-chat-${obfuscated_id}`, 'chat'],
  ] as const;
  for (const [channelName, channelType] of channels) {
    subscribeToChannel({ channelName, channelType, pusher, app });
    await until(() => expect(pusher.channel(channelName).subscribed).toBe(true));
  }
  return app;
}

/** Both sides of a visit, each on a client of their own. */
async function openChat() {
  const practice = await new TestSwitches(platform.origin).makePractice({
    people: { ann: { last_name: 'Archer' }, doc: { role: 'physician', last_name: 'Reyes' } },
    visits: { visit: { state: 'active', patient: 'ann', provider: 'doc' } },
  });
  const { ann, doc } = practice.people;
  const people = [ann, doc].map(({ id, email, fullName }) => ({ id, email, full_name: fullName }));
  const apps = {
    ann: await startClient(practice.visits.visit, people, ann.email),
    doc: await startClient(practice.visits.visit, people, doc.email),
  };
  const theme = new Theme();
  const draw = (shown: readonly (keyof typeof apps)[]) => (
    <>
      {shown.map((key) => {
        const app = apps[key];
        return (
          <QVContext key={key} value={{ store: app.store, theme, application: app, modalContext: app }}>
            <View testID={key}>
              <TextChat />
            </View>
          </QVContext>
        );
      })}
    </>
  );
  const view = render(draw(['ann', 'doc']));

  const side = (key: keyof typeof apps) => {
    const chat = () => within(screen.getByTestId(key));
    const input = () => chat().getByTestId('chatInputField');
    const type = (text: string) =>
      act(async () => {
        fireEvent.changeText(input(), text);
      });
    return {
      app: apps[key],
      chat,
      input,
      type,
      async send(text: string) {
        await type(text);
        await act(async () => {
          fireEvent(input(), 'submitEditing');
        });
      },
      shows: (text: string | RegExp) => until(() => expect(chat().getByText(text)).toBeTruthy()),
    };
  };
  return {
    practice,
    ann: side('ann'),
    doc: side('doc'),
    show: (...keys: (keyof typeof apps)[]) => view.rerender(draw(keys)),
  };
}

test('two clients exchange messages, of which neither console nor analytics learn', async () => {
  const { practice, ann, doc, show } = await openChat();
  // Nobody waits for an answer, so these overlap with each other and with the loading of the new session.
  await ann.send('Good morning');
  await ann.send('It hurts');
  await doc.send('Hello Ann');
  await ann.send('here');
  for (const person of [ann, doc]) {
    for (const text of ['Good morning', 'Hello Ann', 'It hurts', 'here']) await person.shows(text);
  }
  const created = (await practice.requests()).filter(({ path }) => path.endsWith('/setup_chat_session'));
  expect(created.filter(({ userID }) => userID === practice.people.ann.id)).toHaveLength(1);
  expect(doc.chat().getAllByText(/^Today \d+:\d\d [AP]M$/).length).toBeGreaterThan(0);

  show('ann');
  show('ann', 'doc');
  await doc.type('O');
  await ann.shows('Doc Reyes is typing...');
  show('ann');
  await until(() => expect(ann.chat().queryByText(/is typing/)).toBeNull());
  const told = JSON.stringify([ann.app.events, doc.app.events, logs.map((log) => log.mock.calls)]);
  expect(told).not.toMatch(/Good morning|Hello Ann|It hurts/);
});

test('a message that could not be sent comes back with the reason, and takes nothing from the others', async () => {
  const { practice, ann } = await openChat();
  await ann.send('first');
  await ann.shows('first');
  await practice.failNext('PATCH /documents/*', { status: 500, body: { result: 'error', message: 'Out of order' } });
  await ann.send('second');
  await until(() => expect(ann.input().props.value).toBe('second'));
  expect(ann.app.toasts.map(({ message }) => message)).toEqual([expect.stringContaining('Out of order')]);
  await ann.send('second');
  await ann.shows('second');
  expect(ann.chat().getByText('first')).toBeTruthy();
});

test('a message whose saving went unanswered is sent again, not twice', async () => {
  const { ann, doc } = await openChat();
  await ann.send('first');
  await ann.shows('first');
  const { zemloxAPI } = ann.app.api;
  const update = zemloxAPI.updateDocument.bind(zemloxAPI);
  jest.spyOn(zemloxAPI, 'updateDocument').mockImplementationOnce(async (request) => {
    await update(request);
    throw new Error('Connection lost');
  });
  await ann.send('second');
  await until(() => expect(ann.input().props.value).toBe('second'));
  await ann.send('second, corrected');
  await doc.shows('second, corrected');
  expect(doc.chat().getByText('first')).toBeTruthy();
  expect(doc.chat().queryByText('second')).toBeNull();
});

test('somebody without a place in the chat is told so', async () => {
  const { ann } = await openChat();
  await ann.send('first');
  await ann.shows('first');
  const { dispatch, actions } = ann.app.store;
  await act(() => dispatch(actions.updateSessionVisitChatSessionChatRecords([])));
  await ann.send('second');
  await until(() => expect(ann.input().props.value).toBe('second'));
  expect(ann.app.toasts[0]?.message).toMatch(/not part of this chat/);
});
