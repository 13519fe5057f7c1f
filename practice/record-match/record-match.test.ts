/*
 * Checks over HTTP that a code sent to a contact in the practice's record proves a match, and that
 * nobody but the matched person can use it. One platform serves all the tests, while setUp makes
 * each its own practice, with a match for ann and none for bob. The helpers it returns act as ann
 * unless given another asker, and send, verify and call answer with the HTTP status alone.
 */
import { type RunningPracticePlatform, startPracticePlatform } from '../platform';
import { TestSwitches } from '../test-switches/client';
import { requestJSON } from '../test-switches/request-json';

let platform: RunningPracticePlatform;
beforeAll(async () => {
  platform = await startPracticePlatform({ port: 0 });
});
afterAll(() => platform.close());

async function setUp() {
  const practice = await new TestSwitches(platform.origin).makePractice({
    people: { ann: { recordMatch: { sms: '5035550171' } }, bob: {} },
  });
  const { ann } = practice.people;
  // Ann has to stay the first person in the plan, as her pending id is read from the first stored
  // user.
  const patientid = (await practice.storedUsers())[0]?.extras.pending_integration_id;
  async function call(method: string, path: string, body?: object, { token } = ann) {
    const url = `${platform.origin}/api/v2${path}`;
    return (await requestJSON(method, url, body, { 'secure-authentication-token': token })).status;
  }
  const send = (fields: object = {}, asker = ann) =>
    call('POST', '/integrations/authenticate', { dependent_id: ann.id, patientid, type: 'sms', ...fields }, asker);
  const verify = (token: string, asker = ann) =>
    call('POST', '/integrations/token/authenticate', { dependent_id: ann.id, token }, asker);
  // Asks for a code, then reads the newest message, so it must not run beside another send.
  // Without a message it gives an empty text.
  async function newCode() {
    await send();
    return (await practice.outbox()).at(-1)?.code ?? '';
  }
  return { ...practice.people, call, send, verify, newCode };
}

test('only the latest code works, and only once', async () => {
  const { verify, newCode } = await setUp();
  // The two awaits run from left to right, so the first code is already replaced when the second
  // arrives.
  const [earlier, latest] = [await newCode(), await newCode()];
  expect([await verify(earlier), await verify(latest), await verify(latest)]).toEqual([422, 200, 422]);
});

test('five wrong guesses use a code up', async () => {
  const { verify, newCode } = await setUp();
  const code = await newCode();
  for (let guess = 0; guess < 5; guess++) await verify('wrong');
  expect(await verify(code)).toBe(422);
});

test("a match is its person's alone, and codes go only to its contacts", async () => {
  const { ann, bob, call, send, verify, newCode } = await setUp();
  expect(await call('GET', `/current_user/${ann.id}/get_integration_match_data`, undefined, bob)).toBe(403);
  expect(await send({}, bob)).toBe(403);
  // The code is a good one, sent for ann. Bob gets 403 because he names her as the dependent,
  // before the code is looked at.
  expect(await verify(await newCode(), bob)).toBe(403);
  expect(await send({ patientid: 1 })).toBe(404);
  // The patientid is right here, but ann's record holds only an sms contact.
  expect(await send({ type: 'email' })).toBe(422);
});
