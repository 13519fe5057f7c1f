import { act, fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { SettingsPanel } from './settings-panel';

test.each([
  ['updateUserEmail', 'updateEmail', ['email', 'currentPasswordForEmail']],
  ['updateUserPassword', 'updatePassword', ['newPassword', 'confirmNewPassword', 'currentPasswordForPassword']],
] as const)('%s may be answered after the person has left', async (route, button, fields) => {
  const users = [{ id: 7, role: 'physician', email: 'doc@example.test' }];
  const state = { data: { users, session: { currentUserID: 7, masterUserID: 7 } } };
  const { app, unmount } = renderComponent(<SettingsPanel />, { state });
  jest.spyOn(app.api.ombrixAPI, 'getUser').mockResolvedValue({ data: {} } as never);
  let answer = () => {};
  const request = jest
    .spyOn(app.api.ombrixAPI, route)
    .mockReturnValue(new Promise<void>((resolve) => (answer = resolve)) as never);

  for (const field of fields) fireEvent.changeText(await screen.findByTestId(field), 'new@example.test');
  await userEvent.press(await screen.findByTestId(button));
  await waitFor(() => expect(request).toHaveBeenCalled());
  unmount();
  await act(async () => answer());
  await waitFor(() => expect(app.toasts).toMatchObject([{ type: 'success' }]));
});
