import { waitFor } from '@testing-library/react-native';
import { launchSignedIn, run } from '#/testing/session-setting';

test('an error notice tells of the session, without any secret', async () => {
  const { app, ann, notices } = await launchSignedIn();
  const session = {
    resetPasswordToken: 'reset-me',
    currentUserAuthData: { password: 'hunter2' },
    unlock: { email: ann.email },
  };
  await run(app, () => app.store.multiDispatchUpdate({ data: { session } }));
  const secrets = [ann.token, ann.vaultAccessToken, 'reset-me', 'hunter2', ann.channel, ann.email];
  const error = new TypeError(`Broke at ${secrets.join(' ')} ombrix://auth?secureAuthenticationToken=former`);

  ErrorUtils.getGlobalHandler()(error);
  await waitFor(() => expect(notices).toHaveLength(1));

  const [notice] = notices;
  expect(notice).toMatchObject({ error: { name: 'TypeError' }, session: { masterUserID: ann.id } });
  const text = JSON.stringify([notice, notice?.error.message, notice?.error.stack]);
  expect(text).toContain('Broke at');
  for (const secret of [...secrets, 'former']) expect(text).not.toContain(secret);
});
