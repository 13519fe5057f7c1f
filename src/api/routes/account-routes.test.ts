/*
 * Runs the main engine's account calls against a practice platform: signing in and out, signing
 * up, editing details, passwords, pictures and preferences. Each test makes its own practice
 * through `setUp`, so nothing one test changes reaches another's people. Results are checked in
 * the engine's answers and, where it matters, in what the server stored or which requests it
 * received. Logging in does not set the token, so a test must set it or use `signIn` before calls
 * that need a session.
 */
import { DataStore } from '#/store/data-store';
import { createAPI, signIn, usePracticePlatform } from '#/testing/practice-api';
import { TestSwitches } from '../../../practice/test-switches/client';

const platform = usePracticePlatform();
const HOME = { line1: '7 Birch Road', city: 'Salem', state: 'OR', zip: '97301' };

/**
 * Makes a mother and a son who depends on her, and spreads them into the result so that tests can
 * take them by name.
 */
async function setUp() {
  const switches = new TestSwitches(platform.origin);
  const practice = await switches.makePractice({ people: { mother: {}, son: { guarantor: 'mother' } } });
  const api = await createAPI();
  return { switches, practice, api, server: api.ombrixAPI, ...practice.people };
}

test('signs in with a password or with the token, and signing out ends the token', async () => {
  const { server, mother, son } = await setUp();
  const { current_user, data } = await server.loginUser({ email: mother.email, password: mother.password });
  const secure_authentication_token = current_user?.secure_authentication_token;

  // One login brings the whole family, with the mother ahead of her son.
  expect(data.users.map(({ id }) => id)).toEqual([mother.id, son.id]);
  expect(data.phi).toContainEqual(expect.objectContaining({ id: son.healthDocumentID, vaultID: son.vaultID }));
  // Logging in only returns the token. Keeping it is the caller's task, done below with
  // `setAuthToken`.
  expect(server.getAuthToken()).toBeUndefined();
  expect((await server.loginUser({ secure_authentication_token })).current_user?.id).toBe(mother.id);

  // The engine must hold the token before `logout`, as that is the session to be ended. The same
  // token is then refused as expired.
  server.setAuthToken(secure_authentication_token);
  await server.logout();
  await expect(server.loginUser({ secure_authentication_token })).rejects.toThrow('expired');
});

test('someone from outside the practice gets in only by consenting', async () => {
  const { switches, server, mother } = await setUp();
  const other = await switches.makePractice();
  const credentials = { email: mother.email, password: mother.password };
  // From here the engine speaks for the other practice, to which the mother does not belong.
  server.setDefaultHeader('Practice-Id', other.id);

  await expect(server.loginUser({ ...credentials, password: 'wrong' })).rejects.toThrow('Invalid email or password.');
  // The right password without consent gives exactly this note and is not an error, so a caller
  // must look at `meta` to know that consent is still to be asked for.
  expect((await server.loginUser(credentials)).meta).toEqual({ belongs_to_practice: false });
  const { current_user } = await server.loginUser({
    ...credentials,
    consent: { content: 'I agree', practice_id: other.id },
  });
  // Consent adds the practice to the person's list, and the call that carried it also signs her
  // in.
  expect(current_user?.practice_ids).toContain(other.id);

  server.setAuthToken(current_user?.secure_authentication_token);
  // The home practice is the one she came from, so targeting it switches her back while the header
  // still names the other one.
  const home = current_user?.primary_practice_id;
  const { currentUser } = await server.setTargetPracticeID({ userID: mother.id, targetPracticeID: home });
  expect(currentUser?.target_practice_id).toBe(home);
});

test('a session check is trusted for as long as the server says, and a refusal signs nobody out', async () => {
  const { switches, api, server, mother } = await setUp();
  const onError = jest.fn();
  // Registered before the first check, so that a call to it at any point in the test would be
  // noticed.
  server.addGlobalErrorHandler(onError, 'test');
  await signIn(api, mother.email);

  expect(await server.validateSession()).toBe(true);
  await switches.endSessions(mother);
  // The session has already ended on the server, yet the answer is still true because the earlier
  // one has not run out.
  expect(await server.validateSession()).toBe(true);

  // Stops the clock one minute ahead, past the time for which the first answer holds, so the
  // engine has to ask again and learns of the ended session.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  expect(await server.validateSession()).toBe(false);
  clock.mockRestore();
  // A refused check is reported by its result alone; the global handler must not hear of it, or a
  // routine check could sign the user out.
  expect(onError).not.toHaveBeenCalled();
});

test('signs up without the earlier session, then adds a dependent', async () => {
  const { practice, server, mother } = await setUp();
  const account = {
    password: 'Long-enough-1',
    passwordConfirmation: 'Long-enough-1',
    ombrixTos: 'true',
    practiceTos: 'true',
  };
  const user = { ...account, email: `new@${practice.handle}.test`, invitedByID: practice.id };
  // Stands for somebody still signed in while a new person signs up on the same device.
  server.setAuthToken(mother.token);

  // `clearToken` makes the new account without the earlier session.
  const { current_user } = await server.createUser({ user, clearToken: true });
  expect(current_user?.email).toBe(user.email);
  // A refusal must leave the mother signed in.
  expect(server.getAuthToken()).toBe(mother.token);
  // The same email a second time must fail with a message that begins with the field's name.
  await expect(server.createUser({ user })).rejects.toThrow(/^Email .*taken/);

  // The dependent belongs to the new user, so the session changes hands before the next call.
  server.setAuthToken(current_user?.secure_authentication_token);
  // The date is written month first: `03/04/2020` must be stored as `2020-03-04`, the fourth of
  // March.
  const dependent = { firstName: 'Tim', lastName: 'Young', dob: '03/04/2020' };
  const added = await server.createUser({ userID: current_user?.id, dependent, address: HOME });
  expect(added.addresses).toMatchObject([HOME]);
  expect(await practice.storedUsers()).toContainEqual(
    expect.objectContaining({ id: added.dependent_id, first_name: 'Tim', dob: '2020-03-04' }),
  );
});

// The same edit takes two writes for the mother and one for her son, but must end in the same
// result.
test.each([
  ['mother', 2],
  ['son', 1],
] as const)("saves the %s's details and address in %i request(s)", async (person, requests) => {
  const { practice, api, server, mother } = await setUp();
  await signIn(api, mother.email);
  const user = (await server.getUser()).data.users.find(({ id }) => id === practice.people[person].id);
  // The coordinates sit where a geocoding result has them. They must come out as the address's own
  // `latitude` and `longitude`.
  const address = { ...HOME, details: { geometry: { location: { lat: 44.9, lng: -123 } } } };

  const userData = { first_name: 'Sam', dob: '12/01/2001', address, address_id: user?.address_id };
  const store = new DataStore();
  // Puts the answer through a real store, which shows that it carries both the user and the
  // address, in one request or in two.
  await store.multiDispatchUpdate({ data: await server.updateUser({ user, userData }) });

  const { users, addresses } = store.getState().data;
  expect(users[String(user?.id)]?.data).toMatchObject({ first_name: 'Sam', address_id: user?.address_id });
  expect(addresses[String(user?.address_id)]?.data).toMatchObject({ ...HOME, latitude: 44.9, longitude: -123 });
  expect(await practice.storedUsers()).toContainEqual(expect.objectContaining({ id: user?.id, dob: '2001-12-01' }));
  // Counts only writes, because reading the user also makes requests.
  expect((await practice.requests()).filter(({ method }) => ['PATCH', 'PUT'].includes(method))).toHaveLength(requests);
});

test('a password is changed with the old one, or with a reset link', async () => {
  const { practice, api, server, mother } = await setUp();
  const { email } = mother;
  // Gives a password together with its confirmation, which both ways of changing it need.
  const twice = (password: string) => ({ password, confirmPassword: password });
  await signIn(api, email);

  await server.updateUserPassword({
    userID: mother.id,
    currentPassword: mother.password,
    ...twice('Second-password-2'),
  });
  await server.loginUser({ email, password: 'Second-password-2' });

  await server.resetUserPassword({ email });
  // The newest message in the outbox carries the reset code. The code stands in for both the
  // user's id and the old password in the next call.
  const resetPasswordToken = (await practice.outbox()).at(-1)?.code;
  await server.updateUserPassword({ resetPasswordToken, ...twice('Third-password-3') });
  expect((await server.loginUser({ email, password: 'Third-password-3' })).current_user?.id).toBe(mother.id);
});

test("a dependent's picture goes to the dependent", async () => {
  const { api, server, mother, son } = await setUp();
  await signIn(api, mother.email);
  // Asking with `dependentID` makes the son the `current_user`, though the mother is signed in.
  // This is the record that the upload is given.
  const { current_user: user } = await server.getUser({ userID: mother.id, dependentID: son.id });
  // Fetches the family afresh at each call, so it tells what the server holds and not what an
  // earlier answer said.
  const pictured = async () =>
    (await server.getUser()).data.users.filter((person) => person.has_avatar).map(({ id }) => id);

  await server.uploadUserAvatar({
    user,
    data: { uri: 'data:image/png;base64,AAAA', type: 'image/png', fileName: 'me.png' },
  });
  expect(await pictured()).toEqual([son.id]);
  await server.removeUserAvatar({ user });
  expect(await pictured()).toEqual([]);
});

test("both versions of a practice's answer give the same preferences", async () => {
  const { practice, api, server, mother } = await setUp();
  await practice.setPreferences({ support_phone_number: '5550100' });
  await signIn(api, mother.email);
  // One matcher serves both answers. The single practice has its preferences at the top level and
  // the bulk answer has them under `data`, but each entry must have the same form.
  const preference = expect.objectContaining({ owner_id: practice.id, name: 'support_phone_number', value: '5550100' });

  expect((await server.getPractice({ practiceHandle: practice.handle })).preferences).toContainEqual(preference);
  expect((await server.getPracticesBulk({ practiceIDs: [practice.id] })).data.preferences).toContainEqual(preference);
});
