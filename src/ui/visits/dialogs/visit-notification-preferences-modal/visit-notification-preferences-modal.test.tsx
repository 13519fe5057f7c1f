import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { createResolvable } from '#/core/utils/promises';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { VisitNotificationPreferencesModal } from './visit-notification-preferences-modal';

beforeEach(() => jest.useFakeTimers());

function show(isTextOn: boolean) {
  const app = createStandInApplication();
  const update = jest.spyOn(app.api.ombrixAPI, 'updateChannel').mockResolvedValue({ id: 0 });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const channels = [
    { id: 11, user_id: 1, kind: 'sms', is_active: isTextOn },
    { id: 12, user_id: 1, kind: 'voice', is_active: false },
  ];
  const state = { data: { channels, users: [{ id: 1, email: 'ann@example.test' }], session: { masterUserID: 1 } } };
  const { store, unmount } = renderWithModals(<VisitNotificationPreferencesModal inline />, { app, state });

  const expectOn = (kinds: string[], captions: string[]) =>
    waitFor(() => {
      const stored = store.selectors.getAllChannels(store.getState()).filter((channel) => channel.is_active);
      expect(stored.map(({ kind }) => kind)).toEqual(kinds);
      expect(screen.queryAllByRole('switch', { checked: true }).map(({ props }) => props.accessibilityLabel)).toEqual(
        captions,
      );
    });
  return { app, update, expectOn, unmount };
}

test('Text comes on when nothing is, and the two switches exclude each other', async () => {
  const { update, expectOn } = show(false);
  await expectOn(['sms'], ['Text']);
  await userEvent.press(screen.getByLabelText('Text'));
  await expectOn(['voice'], ['Phone']);
  await waitFor(() => expect(update).toHaveBeenCalledTimes(4));
  expect(update.mock.calls.slice(2)).toMatchObject([
    [{ data: { id: 11, is_active: false } }],
    [{ data: { id: 12, is_active: true } }],
  ]);
});

test.each([
  [[11, 12], ['sms'], ['Text']],
  [[11], ['sms', 'voice'], ['Text', 'Phone']],
])('when the server refuses the channels %j, the switches show what it holds', async (refused, kinds, captions) => {
  const { app, update, expectOn, unmount } = show(true);
  update.mockImplementation(async ({ data: { id = 0 } }) => {
    if (refused.includes(Number(id))) throw new Error('Refused');
    return { id };
  });
  await userEvent.press(screen.getByLabelText('Phone'));
  await waitFor(() => expect(app.toasts).toMatchObject([{ message: 'Refused' }]));
  await expectOn(kinds, captions);
  unmount();
  expect(app.toasts).toEqual([]);
});

test('a second press that still waits at the sign-out is not sent in the session of the next person', async () => {
  const { app, update, expectOn } = show(true);
  const answer = createResolvable<{ id: number }>();
  update.mockImplementation(() => app.api.withinSession(answer));
  await userEvent.press(screen.getByLabelText('Phone'));
  await expectOn(['voice'], ['Phone']);
  await userEvent.press(screen.getByLabelText('Text'));
  const pass = () => act(() => jest.advanceTimersByTimeAsync(1000));
  await pass();
  app.api.resetState();
  answer.resolve({ id: 0 });
  await pass();
  expect(update).toHaveBeenCalledTimes(2);
});
