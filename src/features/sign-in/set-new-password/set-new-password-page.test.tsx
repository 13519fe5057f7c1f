import '../login/login-page';
import './set-new-password-page';
import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { createResolvable } from '#/core/utils/promises';
import { renderPage } from '#/testing/render-page';

function typePassword() {
  for (const label of ['Enter New Password', 'Re-enter New Password'])
    fireEvent.changeText(screen.getByLabelText(label), 'a new password');
}

test('a link refused after a try without an answer may have set the password already', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { app } = await renderPage({ flow: 'setNewPassword', page: 'SetNewPasswordPage' });
  const update = jest.spyOn(app.api.ombrixAPI, 'updateUserPassword');
  const refusal = new APIError('Token is invalid', { response: { status: 422, body: {} } });
  typePassword();

  const said = [];
  for (const failure of [refusal, new APIError('', { response: { status: 500, isUnanswered: true } }), refusal]) {
    update.mockRejectedValueOnce(failure);
    await userEvent.press(screen.getByText('Update Password'));
    said.push(app.toasts.at(-1)?.message);
  }
  expect(said[0]).toBe('Token is invalid');
  expect(said[2]).toBe('Token is invalid. The new password may have been set already. Try to sign in with it.');
});

test('who has gone back to the sign-in meanwhile reads there that the password was set', async () => {
  const { app, service, navigateTo } = await renderPage({ flow: 'setNewPassword', page: 'SetNewPasswordPage' });
  const answer = createResolvable();
  jest.spyOn(app.api.ombrixAPI, 'updateUserPassword').mockReturnValueOnce(answer as never);
  typePassword();
  await userEvent.press(screen.getByText('Update Password'));
  await navigateTo({ flow: 'auth', page: 'LoginPage' });
  await act(async () => answer.resolve());
  expect(service.getCurrentRoute()?.toast).toMatchObject({ type: 'success' });
});
