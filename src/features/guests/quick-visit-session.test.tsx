import { waitFor } from '@testing-library/react-native';
import { getStoredToken } from '#/component/saved-session';
import { catchUpOnQuickVisit } from '#/push/quick-visit';
import { launchApp } from '#/testing/launch-app';
import { launchSignedIn, pageOf, run, SIGN_IN, userIDOf } from '#/testing/session-setting';

beforeEach(() => jest.spyOn(console, 'info').mockImplementation(() => {}));

/** Ann's device, on which somebody follows the link of Doc's quick visit and joins. */
async function joinOnAnnsDevice() {
  const { app, practice, ann, pushClient } = await launchSignedIn({
    preferences: { quickvisits_enabled: true },
    people: { doc: { role: 'physician' } },
  });
  const { doc } = practice.people;
  const api = app.API.ombrixAPI;
  api.setAuthToken(doc.token);
  const provider = { id: doc.id, primary_practice_id: practice.id };
  const patient = { first_name: 'Gus', last_name: 'Lee', email: 'gus@example.test' };
  const { obfuscated_id: obfuscatedID = '' } = await api.createQuickVisit({ provider, patient });
  api.setAuthToken(ann.token);

  async function followLink() {
    await run(app, () => app.startQuickVisit(obfuscatedID));
    const fieldData = { firstName: 'Gus', lastName: 'Lee', email: 'gus@example.test' };
    const { user_data } = await api.joinQuickVisit({ obfuscatedID, fieldData });
    const token = user_data?.token ?? '';
    const user = { id: 'HGUS', role: 'patient', email: 'gus@example.test', full_name: 'Gus Lee', guest: true };
    await run(app, () => app.enterAsGuest({ token, channel: user_data?.channel, user }));
    return { token, channel: user_data?.channel };
  }
  return { app, practice, ann, doc, obfuscatedID, ...(await followLink()), followLink, pushClient };
}

test('a guest takes the place of whoever was signed in, of whom nothing stays', async () => {
  const { app, ann, practice, obfuscatedID, token, channel } = await joinOnAnnsDevice();
  const { selectors, getState } = app.store;
  expect([userIDOf(app), await getStoredToken(), app.API.ombrixAPI.getAuthToken()]).toEqual(['HGUS', token, token]);
  expect(JSON.stringify([getState(), app.store.recordedActions])).not.toContain(ann.email);
  expect(selectors.getNotificationChannels(getState())).toEqual([{ channel, channelType: 'user' }]);
  expect(selectors.getCurrentVisit(getState())).toMatchObject({ kind: 'quick', obfuscated_id: obfuscatedID });
  expect(selectors.getCurrentVisitProvider(getState())?.full_name_with_prefix).toContain('Doc');
  expect(selectors.getCurrentPracticeID(getState())).toBe(practice.id);
});

test.each([
  ['permitAttendee', 'active'],
  ['denyAttendee', 'canceled'],
] as const)('a guest who missed a push event learns of it afterwards: %s', async (answer, state) => {
  const { app, doc, obfuscatedID, token } = await joinOnAnnsDevice();
  const api = app.API.ombrixAPI;
  const getState = () => app.store.selectors.getCurrentVisit(app.store.getState())?.state;
  await run(app, () => catchUpOnQuickVisit(app));
  expect(getState()).toBe('pending');

  api.setAuthToken(doc.token);
  const { dynamic_data } = await api.getQuickVisitInitial({ visitID: obfuscatedID });
  await api[answer]({ visitID: obfuscatedID, attendeeID: dynamic_data?.attendees?.waiting_to_join?.[0]?.id });
  api.setAuthToken(token);
  await run(app, () => catchUpOnQuickVisit(app));
  expect(getState()).toBe(state);
  expect(app.store.selectors.getCurrentVisitProviderID(app.store.getState())).toBe(
    state === 'active' ? doc.id : `${obfuscatedID}+provider`,
  );
});

test('a guest who follows the link again during the call knows the visit no better than at first', async () => {
  const { app, doc, obfuscatedID, token, followLink } = await joinOnAnnsDevice();
  const api = app.API.ombrixAPI;
  const getVisit = () => app.store.selectors.getCurrentVisit(app.store.getState());
  const visitAtFirst = getVisit();
  api.setAuthToken(doc.token);
  const { dynamic_data } = await api.getQuickVisitInitial({ visitID: obfuscatedID });
  await api.permitAttendee({ visitID: obfuscatedID, attendeeID: dynamic_data?.attendees?.waiting_to_join?.[0]?.id });
  api.setAuthToken(token);
  await run(app, () => catchUpOnQuickVisit(app));
  expect(getVisit()?.id).toBeDefined();
  await followLink();
  expect(getVisit()).toEqual(visitAtFirst);
});

test('a guest who starts the app again is signed out', async () => {
  const { practice, token } = await joinOnAnnsDevice();
  const { app } = await launchApp({ practiceHandle: practice.handle, sessionToken: token });
  await waitFor(() => expect([pageOf(app), userIDOf(app)]).toEqual([SIGN_IN, null]));
});
