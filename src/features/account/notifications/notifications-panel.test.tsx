import { act, fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import type { ChannelRecord } from '#/core/records/channel';
import { createResolvable } from '#/core/utils/promises';
import { renderWithModals } from '#/testing/render-with-modals';
import { NotificationsPanel } from './notifications-panel';

const OWN: ChannelRecord = {
  id: 1,
  user_id: 7,
  kind: 'email',
  target: 'doc@example.test',
  default: true,
  is_active: true,
};
const CUSTOM: ChannelRecord = { ...OWN, id: 2, kind: 'sms', target: '5035550177', default: false };

type Call = [route: string, subject: unknown];

/** A person with both channels, and an API that answers as the server would and notes what it was asked. */
async function open(role: string, refuse: (call: Call) => boolean = () => false) {
  const user = { id: 7, role, email: 'doc@example.test' };
  const data = { users: [user], channels: [OWN, CUSTOM], session: { currentUserID: 7, masterUserID: 7 } };
  const view = renderWithModals(<NotificationsPanel />, { state: { data } });
  const { ombrixAPI } = view.app.api;
  jest.spyOn(ombrixAPI, 'getUser').mockResolvedValue({ data: {} } as never);
  const calls: Call[] = [];
  const note = (...call: Call) => {
    calls.push(call);
    if (refuse(call)) throw new Error('Please try later');
  };
  jest.spyOn(ombrixAPI, 'deleteChannel').mockImplementation((async ({ channelID }: { channelID: unknown }) => {
    note('delete', channelID);
  }) as never);
  jest.spyOn(ombrixAPI, 'createChannel').mockImplementation((async (channel: ChannelRecord) => {
    note('create', channel.target);
    return { ...channel, id: 9, user_id: 7 };
  }) as never);
  jest.spyOn(ombrixAPI, 'updateChannel').mockImplementation((async ({ data }: { data: ChannelRecord }) => {
    note('update', [data.id, data.is_active]);
    return data;
  }) as never);
  jest.spyOn(ombrixAPI, 'updatePreference').mockImplementation((async (change: { name: string; value: unknown }) => {
    note(change.name, change.value);
    return { owner_type: 'User', owner_id: 7, name: change.name, value: change.value };
  }) as never);
  return { ...view, calls };
}

const press = (testID: string) => userEvent.press(screen.getByTestId(testID));
const pressText = (name: string) => userEvent.press(screen.getByText(name));
/** Until the button can be pressed again. */
async function save(): Promise<void> {
  await press('saveNotificationChanges');
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  await waitFor(() => expect(screen.getByTestId('saveNotificationChanges')).toBeEnabled());
}
const pressEvent = (name: string) => userEvent.press(screen.getByRole('checkbox', { name }));
const CLEARED: Call[] = [
  ['physician_notification_blacklist', ['new_visit_scheduled_by_patient']],
  ['patient_notification_blacklist', ['visit_requeued_by_physician']],
];

test('only a removed channel is deleted, and a save that failed halfway goes on where it stopped', async () => {
  let isDown = true;
  const { calls, updateStore, store } = await open('physician', ([route]) => isDown && route.startsWith('patient'));
  await save();
  expect(calls).toEqual([]);

  // Added on another device meanwhile: it has no row here.
  await updateStore({ data: { channels: [{ ...CUSTOM, id: 3, target: '5035550178' }] } });
  await press('smsToggle');
  await userEvent.press(await screen.findByText('Remove'));
  await waitFor(() => expect(screen.queryByTestId('smsToggle')).toBeNull());
  await pressText('Add Notification');
  await pressText('Via Email');
  const added = (await screen.findAllByLabelText('Email Notification')).at(-1);
  if (added) await userEvent.type(added, 'desk@example.test');
  await pressEvent('A patient schedules a visit with me');
  await pressEvent('When I requeue the visit');

  await save();
  expect(calls.splice(0)).toEqual([['delete', 2], ['create', 'desk@example.test'], ...CLEARED]);
  isDown = false;
  await save();
  expect(calls.splice(0)).toEqual([CLEARED[1]]);
  await save();
  expect(calls).toEqual([]);
  expect(store.selectors.getCustomChannels(store.getState()).map(({ id }) => id)).toEqual([3, 9]);
});

test('a double tap on a kind of notification adds one row', async () => {
  await open('physician');
  await pressText('Add Notification');
  const kind = screen.getByText('Via Email');
  await act(async () => {
    fireEvent.press(kind);
    fireEvent.press(kind);
  });
  expect(await screen.findAllByTestId('emailToggle')).toHaveLength(2);
});

test('a channel whose creation went unanswered is taken over by the next save, not created twice', async () => {
  const { calls, app } = await open('physician', ([route]) => route === 'create');
  const created = { ...CUSTOM, id: 9, kind: 'email', target: 'desk@example.test' };
  jest.spyOn(app.api.ombrixAPI, 'getUser').mockResolvedValue({ data: { channels: [OWN, CUSTOM, created] } } as never);
  await pressText('Add Notification');
  await pressText('Via Email');
  const added = (await screen.findAllByLabelText('Email Notification')).at(-1);
  if (added) await userEvent.type(added, created.target);
  await save();
  await save();
  expect(calls).toEqual([
    ['create', created.target],
    ['update', [9, false]],
  ]);
});

test('cleared events go into their own list alone, and a list that was left as it was is not sent', async () => {
  const { calls } = await open('physician');
  await pressEvent('When I requeue the visit');
  await pressEvent('When I requeue the visit');
  await save();
  expect(calls).toEqual([]);

  await pressEvent('A patient schedules a visit with me');
  await save();
  expect(calls.splice(0)).toEqual([CLEARED[0]]);
  await pressEvent('When I requeue the visit');
  await save();
  expect(calls).toEqual([CLEARED[1]]);
});

test("a patient's switch is sent at once, and goes back when it is refused", async () => {
  const { calls, app } = await open('patient', () => calls.length > 1);
  expect(screen.queryByTestId('saveNotificationChanges')).toBeNull();
  const toggle = () => screen.getByTestId('emailToggle');
  await press('emailToggle');
  await waitFor(() => expect(calls).toEqual([['update', [1, false]]]));
  await waitFor(() => expect(toggle()).not.toBeDisabled());
  await press('emailToggle');
  await waitFor(() => expect(app.toasts).toMatchObject([{ type: 'error', message: 'Please try later' }]));
  await act(async () => {});
  expect(toggle()).not.toBeChecked();
});

test('a switch leaves the address as it is by now, and shows it', async () => {
  const { app } = await open('patient');
  const target = 'new@example.test';
  const { ombrixAPI } = app.api;
  jest.spyOn(ombrixAPI, 'getUser').mockResolvedValue({ data: { channels: [{ ...OWN, target }] } } as never);
  await press('emailToggle');
  await waitFor(() =>
    expect(ombrixAPI.updateChannel).toHaveBeenCalledWith({ data: { ...OWN, target, is_active: false } }),
  );
  expect(await screen.findByDisplayValue(target)).toBeVisible();
});

test('a switch that still waits at the sign-out is not sent in the session of the next person', async () => {
  const { app, calls } = await open('patient');
  const { ombrixAPI } = app.api;
  const answer = createResolvable<never>();
  jest.spyOn(ombrixAPI, 'getUser').mockImplementation(() => app.api.withinSession(answer));
  await press('emailToggle');
  await waitFor(() => expect(ombrixAPI.getUser).toHaveBeenCalled());
  app.api.resetState();
  await act(async () => answer.resolve({ data: {} } as never));
  expect(calls).toEqual([]);
  expect(app.toasts).toEqual([]);
});
