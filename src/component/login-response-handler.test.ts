/*
 * Signs in a guarantor, makes the dependent the current user, and checks that handling a refreshed
 * user answer moves neither session ID.
 */
import { launchSignedIn, run } from '#/testing/session-setting';
import { loginResponseHandler } from './login-response-handler';

test("refreshing a dependent's record leaves the session the guarantor's", async () => {
  const { app, practice, ann } = await launchSignedIn({ people: { kid: { guarantor: 'ann' } } });
  const { kid } = practice.people;
  await run(app, async () => {
    await app.store.dispatch(app.store.actions.updateSessionCurrentUserID(kid.id));
    const answer = await app.ombrixAPI('getUser', { userID: ann.id, dependentID: kid.id });
    await loginResponseHandler(app, answer, { setCurrentUser: false, resetSession: false });
  });
  // `setCurrentUser: false` leaves `currentUserID` out of the update, but `masterUserID` is
  // written regardless.
  expect(app.store.getState().data.session).toMatchObject({ masterUserID: ann.id, currentUserID: kid.id });
});
