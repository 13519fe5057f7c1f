/*
 * Checks signing in and out, locked accounts, reset links, invitations, vault tokens, consent and
 * registration through the platform's HTTP routes. Most tests make a practice of their own, take
 * codes from its outbox as a person would from a message, and judge a session by whether its token
 * still opens the current user. Tests of expiry move the clock with pass instead of waiting.
 */
import { PRACTICE_PASSWORD, SEEDED_ACCOUNTS } from '../accounts';
import { useTestPlatform } from '../test-switches/test-platform';

const platform = useTestPlatform();
const { call } = platform;

const HOUR = 60 * 60 * 1000;
/** Moves the platform's clock to so long after now. */
const pass = (time: number) => jest.spyOn(Date, 'now').mockReturnValue(new Date().getTime() + time);
// The mock replaces Date.now, but new Date() still reads the real clock, so a second pass counts
// from the real time and doesn't add to the first. Restoring it keeps a moved clock out of the
// next test.
afterEach(() => jest.restoreAllMocks());

/**
 * A refused sign-in brings errors, a successful one brings current_user, so read the latter only
 * where success is expected.
 */
interface SignInAnswer {
  errors?: string[];
  current_user: { secure_authentication_token: string };
}

const signIn = (user: object, consent?: object, headers?: Record<string, string>) =>
  call<SignInAnswer>(null, 'POST /api/v1/users/sign_in.json', { user, consent }, headers);
/**
 * 200 as long as the token names a session, 401 once that has ended.
 */
const statusWith = async (token: string) => (await call({ token }, 'GET /api/v3/current_user')).status;

test.each(SEEDED_ACCOUNTS)('$email signs in', async ({ email }) => {
  const { body } = await signIn({ email, password: PRACTICE_PASSWORD });
  expect(await statusWith(body.current_user.secure_authentication_token)).toBe(200);
});

test('signing out by the cookie alone ends the token too', async () => {
  const { body, headers } = await signIn({ email: 'patient@example.test', password: PRACTICE_PASSWORD });
  // Only the name and value before the first semicolon are sent back; the rest are attributes
  // meant for the browser.
  const [cookie = ''] = String(headers['set-cookie']).split(';');
  // Shows that the cookie works by itself, so that the 401 after signing out means something.
  expect((await call(null, 'GET /api/v3/current_user', undefined, { cookie })).status).toBe(200);

  await call(null, 'GET /users/sign_out.json', undefined, { cookie });
  // The cookie holds the same token that the answer gave, so ending the session by one ends it for
  // the other.
  expect(await statusWith(body.current_user.secure_authentication_token)).toBe(401);
});

test('five wrong passwords lock the account until the code from the outbox is given', async () => {
  const practice = await platform.switches.makePractice({ people: { ann: {} } });
  const { email, password } = practice.people.ann;
  // Four failures still get the ordinary message. The fifth reaches the limit, after which even
  // the right password is answered as locked.
  for (let attempt = 1; attempt <= 4; attempt++) {
    expect((await signIn({ email, password: 'wrong' })).body.errors).toEqual(['Invalid email or password.']);
  }
  await signIn({ email, password: 'wrong' });
  expect((await signIn({ email, password })).body.errors).toEqual(['login-account-temporarily-locked']);

  await call(null, 'POST /api/v2/password_reset/authenticate', { email, type: 'sms' });
  const [message] = await practice.outbox();
  const verify = (token?: string) => call(null, 'POST /api/v2/password_reset/token/authenticate', { email, token });
  // A wrong code is refused without using up the right one, which is given next.
  expect((await verify('0')).status).toBe(422);
  expect((await verify(message?.code)).status).toBe(200);
  // The old password works again, so the code lifts the lock without a reset of the password.
  expect((await signIn({ email, password })).status).toBe(200);
});

test('a reset link works once and ends the old sessions', async () => {
  const practice = await platform.switches.makePractice({ people: { ann: {} } });
  const { email, token } = practice.people.ann;
  const password = 'a new password';
  const reset = (reset_password_token?: string) =>
    call(null, 'PATCH /users/password.json', {
      user: { password, password_confirmation: password, reset_password_token },
    });
  // Without a token the change must fail even though the new password is repeated correctly.
  expect((await reset()).status).toBe(422);

  await call(null, 'POST /users/password.json', { user: { email } });
  const [message] = await practice.outbox();
  expect((await reset(message?.code)).status).toBe(200);
  expect((await reset(message?.code)).status).toBe(422);
  // This token came with the practice, from before the reset, and must have ended with the old
  // password.
  expect(await statusWith(token)).toBe(401);
  expect((await signIn({ email, password })).status).toBe(200);
});

test('a reset link and an invitation are good for a while only', async () => {
  const practice = await platform.switches.makePractice({ people: { ann: {}, bob: { stage: 'invited' } } });
  await call(null, 'POST /users/password.json', { user: { email: practice.people.ann.email } });
  // Bob's invitation goes out while the practice is made, before the reset is asked for, so it
  // stands first in the outbox.
  const [invitation, reset] = (await practice.outbox()).map(({ code }) => code);
  // Tells for the invitation and the reset link, in this order, whether the answer calls the token
  // invalid. The statuses wouldn't do, as the short password may be refused for its own sake.
  const statuses = () =>
    Promise.all([
      call(null, `GET /api/v3/current_user/user_from_invite?token=${invitation}`),
      call(null, 'PATCH /users/password.json', { user: { reset_password_token: reset, password: 'short' } }),
    ]).then((answers) => answers.map(({ body }) => /token is invalid/.test(JSON.stringify(body))));
  expect(await statuses()).toEqual([false, false]);
  // After three hours only the reset link has run out. Eight days, counted from the real time and
  // not from these three hours, end the invitation as well.
  pass(3 * HOUR);
  expect(await statuses()).toEqual([false, true]);
  pass(8 * 24 * HOUR);
  expect(await statuses()).toEqual([true, true]);
});

test("a new password ends the person's other sessions", async () => {
  const { ann } = (await platform.switches.makePractice({ people: { ann: {} } })).people;
  const { body } = await signIn({ email: ann.email, password: ann.password });
  // A second session of the same person, beside the one that came with the practice and that makes
  // the change.
  const other = body.current_user.secure_authentication_token;
  const password = 'a new password';
  const change = { current_password: ann.password, password, password_confirmation: password };
  expect((await call(ann, `PUT /api/v2/current_user/${ann.id}/update_password`, change)).status).toBe(200);
  // The session that changed the password goes on, and the other one ends.
  expect([await statusWith(ann.token), await statusWith(other)]).toEqual([200, 401]);
});

// The routes are functions because ann's id isn't known until the test has made her.
test.each([
  ['a keep-alive', ({ id }: { id: number }) => `POST /api/v2/current_user/${id}/session_keepalive`],
  ['a sign-out', () => 'GET /users/sign_out.json'],
])('after %s, the former token for the vault holds for an hour', async (_event, route) => {
  const { ann } = (await platform.switches.makePractice({ people: { ann: {} } })).people;
  const read = async (token: string) => {
    // The vault is asked with its own token in a Basic header. The call names no person, so the
    // session plays no part, and the reads also work after the sign-out.
    const headers = { authorization: `Basic ${btoa(token)}` };
    const document = `GET /vault/v1/vaults/${ann.vaultID}/documents/${ann.healthDocumentID}`;
    return (await call(null, document, undefined, headers)).status;
  };
  // The keep-alive answers with a new vault token, the sign-out with none. Signing out renews the
  // tokens too, because no other session of ann's is left.
  const { vault_access_token } = (await call<{ vault_access_token?: string }>(ann, route(ann))).body;
  pass(0.9 * HOUR);
  expect(await read(ann.vaultAccessToken)).toBe(200);
  // This is 1.1 hours from the real time, not two hours in all, so the two reads lie on either
  // side of the one-hour limit.
  pass(1.1 * HOUR);
  expect(await read(ann.vaultAccessToken)).toBe(401);
  // Skipped for the sign-out, which hands out no new token to try.
  if (vault_access_token) expect(await read(vault_access_token)).toBe(200);
});

test('consent lets a patient into another practice, but never staff', async () => {
  const { people } = await platform.switches.makePractice({ people: { ann: {}, doc: { role: 'physician' } } });
  const other = await platform.switches.makePractice();
  const headers = { 'practice-id': String(other.id) };
  const consent = { practice_id: other.id, content: 'I agree.' };

  // The header names a practice that ann isn't in. Without consent she gets the text that the app
  // knows, and with it she joins.
  expect((await signIn(people.ann, undefined, headers)).body.errors).toEqual(['not_belong_to_practice']);
  expect((await signIn(people.ann, consent, headers)).status).toBe(200);
  expect((await signIn(people.doc, consent, headers)).status).toBe(401);
  // Only ann was added, so the refused sign-in left doc out of the practice.
  expect((await other.storedUsers()).map(({ id }) => id)).toEqual([people.ann.id]);
});

test('registering makes a patient whatever role is asked for, whose profile only the welcome makes valid', async () => {
  const practice = await platform.switches.makePractice();
  const credentials = { email: 'new@example.test', password: 'long enough', password_confirmation: 'long enough' };
  // Asks for the admin role, which registering must ignore.
  const user = { ...credentials, role: 'admin', invited_by_id: practice.id, ombrix_tos: 'true', practice_tos: 'true' };
  const { body } = await call<SignInAnswer>(null, 'PUT /users/invitation.json', { user });
  const person = { token: body.current_user.secure_authentication_token };
  // Reads the user afresh at each call, so that the checks see what the platform holds after each
  // step.
  const stored = async () => (await practice.storedUsers())[0];
  const id = (await stored())?.id;

  // The same change carries a name that is taken over and a role that isn't.
  await call(person, `PATCH /api/v2/current_user/${id}`, { current_user: { first_name: 'Ada', role: 'admin' } });
  expect(await stored()).toMatchObject({ role: 'patient', first_name: 'Ada', profile_valid_at: null });
  await call(person, 'PUT /api/v3/current_user/welcome', { user_id: id });
  expect((await stored())?.profile_valid_at).not.toBeNull();

  // The address belongs to an account by now, so the same registration is refused.
  const again = await call(null, 'PUT /users/invitation.json', { user });
  expect(again.body).toEqual({ errors: { email: ['has already been taken'] } });
});
