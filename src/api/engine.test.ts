/*
 * Runs calls through the real engines against a small HTTP server on the loopback address, then
 * checks what reached the server and what came back to the caller. The hooks give every test a new
 * API, an empty `requests` list and a default `respond` of `{"ok":true}`, so a test changes just
 * the part it is about. `call` makes a route on the spot and `failureOf` turns a rejection into a
 * value to inspect. Where the network layer itself matters, a test replaces the `http` facility,
 * and the server then sees nothing.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text as readText } from 'node:stream/consumers';
import { inspect } from 'node:util';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';
import { connectTo, createAPI } from '#/testing/practice-api';
import type { API } from './api';
import { APIError, getErrorMessage, getStatus } from './api-error';
import { GENERIC_ERROR_TEXT } from './response';
import { type Answer, type RouteDefinition, route } from './route';
import { configuredURL, path, rootPath } from './route-url';

const INVALID = 'API Error: Server returned an invalid response';

/**
 * Takes the answer apart from the moment it is sent: a test picks a responder first, and the
 * server runs it once a request has arrived.
 */
type Responder = (response: ServerResponse) => void;
const answer =
  (status: number, body: string, type = 'application/json'): Responder =>
  (response) =>
    response.writeHead(status, { 'Content-Type': type }).end(body);

let api: API;
let respond: Responder;
let requests: (Pick<IncomingMessage, 'method' | 'url' | 'headers'> & { body: string })[];

/**
 * The request is recorded, body included, before the answer goes out, so `requests` is complete as
 * soon as the awaited call settles.
 */
const server = createServer(async (request, response) => {
  const { method, url, headers } = request;
  requests.push({ method, url, headers, body: await readText(request) });
  respond(response);
});

// Port 0 lets the system pick a free port. `beforeEach` can read that port because listening has
// begun by the time this promise resolves.
beforeAll(() => new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve)));
afterAll(() => new Promise((resolve) => server.close(resolve)));
beforeEach(async () => {
  connectTo(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
  api = await createAPI();
  requests = [];
  respond = answer(200, '{"ok":true}');
});
afterEach(() => jest.restoreAllMocks());

/**
 * The definition is spread last, so its own `url` replaces `/things`. Going through `callRoute`
 * skips the `withinSession` wrapper that a registered route method adds.
 */
function call<Result = Answer>(definition: RouteDefinition<Answer, Answer, Result>, args: Answer = {}) {
  return api.ombrixAPI.callRoute(route({ url: '/things', ...definition }), args);
}

/**
 * A success becomes undefined rather than its result, so a call that should have failed can't pass
 * for an error in the checks that follow.
 */
const failureOf = (work: Promise<unknown>) => work.then(() => undefined).catch((error: unknown) => error);

describe('a request', () => {
  // A GET's data ends up in the query: null is dropped, nested names get brackets, and `page=1` in
  // the URL gives way to the 2 from `data` while `a+b` stays as written. `rootPath` leaves out
  // `/api/v2`, and `path` escapes a slash in an id so that it can't change the route. The server
  // sees no host, hence the bare `/hook?flag`.
  it.each<[RouteDefinition<Answer, Answer, Answer>, string]>([
    [{ version: 3, data: () => ({ page: 2, none: null }) }, '/api/v3/things?page=2'],
    [{ url: '/things?state=a+b&page=1', data: () => ({ page: 2 }) }, '/api/v2/things?state=a+b&page=2'],
    [
      { data: () => ({ visit: { amount: 5, tags: ['a'] } }) },
      '/api/v2/things?visit%5Bamount%5D=5&visit%5Btags%5D%5B0%5D=a',
    ],
    [{ url: () => rootPath`/users/${7}.json` }, '/users/7.json'],
    [{ url: () => path`/visits/${'../users?x=1#:'}/end` }, '/api/v2/visits/..%2Fusers%3Fx%3D1%23:/end'],
    [{ url: () => configuredURL('https://other.test/hook?flag') }, '/hook?flag'],
  ])('goes where its route says: %#', async (definition, url) => {
    await call(definition);
    // Matching against a list of one also proves that a single request was sent.
    expect(requests).toMatchObject([{ method: 'GET', url }]);
  });

  it.each<[string, RouteDefinition<Answer, Answer, Answer>]>([
    ['a missing argument', { required: ['visit.id'] }],
    ['".." as an id', { url: () => path`/visits/${'..'}/end` }],
    ['an empty id', { url: () => path`/visits/${''}` }],
    ['plain http', { url: () => configuredURL('http://other.test/hook') }],
  ])('is not sent with %s', async (_name, definition) => {
    const request = jest.fn();
    // Replaced at the lowest layer, so the check covers a request to any host, not just to the
    // local server.
    replaceFacility(http, { request });
    // `visit` is there but `visit.id` isn't, which trips the first case. `buildRequest` throws a
    // plain Error for it, and `fail` wraps that in an APIError.
    await expect(call(definition, { visit: {} })).rejects.toBeInstanceOf(APIError);
    expect(request).not.toHaveBeenCalled();
  });

  it.each(['http://practice.test', 'HTTP://practice.test', '/api'])(
    'is refused for the endpoint %s',
    async (apiEndpoint) => {
      // The engine reads its configuration anew for every call, so an engine that already exists
      // picks up the changed address.
      api.getConfigManager().updateConfig({ ombrix: { apiEndpoint } });
      await expect(call({})).rejects.toThrow(
        `HTTPS protocol required for production builds, (Ombrix API): ${apiEndpoint}`,
      );
    },
  );

  // Names that start with an underscore stay out of the JSON body at both levels. In the form body
  // the `&` inside a value becomes `%26`, or it would start a new field. The multipart pattern
  // wants the closing boundary right after the `a`, which shows that no part was written for the
  // null.
  it.each([
    ['application/json', /^\{"visit":\{"tags":\["a b"\]\}\}$/, { visit: { _draft: 1, tags: ['a b'] }, _local: 1 }],
    ['application/x-www-form-urlencoded', /^a=1%262&b=3$/, { a: '1&2', b: 3 }],
    ['multipart/form-data', /name="visit\[tags\]\[0\]"\r\n\r\na\r\n--[\w-]+--/, { visit: { tags: ['a'], none: null } }],
  ])('encodes its body as %s', async (type, body, data) => {
    await call({ method: 'POST', headers: { 'content-type': type }, data: () => data });
    expect(requests[0]?.body).toMatch(body);
    // Contains rather than equals, because a multipart type also carries its boundary.
    expect(requests[0]?.headers['content-type']).toContain(type);
  });

  it('carries the token that stood when it was made, unless it brings its own', async () => {
    api.ombrixAPI.setAuthToken('first');
    // The headers are fixed before the call first waits, so the async `data` leaves time for the
    // second token to be set without this request picking it up.
    const waiting = call({ data: async () => ({}) });
    api.ombrixAPI.setAuthToken('second');
    await waiting;
    await call({}, { headers: { 'secure-authentication-token': 'own' } });
    // The route's headers are merged last, and an undefined value there removes the token whatever
    // the case of its name.
    await call({ headers: { 'Secure-Authentication-Token': undefined } });
    expect(requests.map(({ headers }) => headers['secure-authentication-token'])).toEqual(['first', 'own', undefined]);
  });

  it.each([
    [true, 3000],
    [false, 0],
  ])('in debug mode (%s) has its answer held back for %d ms', async (isDebugMode, waitTime) => {
    jest.spyOn(console, 'log').mockImplementation(() => {});
    // With the random number at 0.5 the wait falls midway between the limits: 1000 + 0.5 * (5000 -
    // 1000) = 3000.
    jest.spyOn(Math, 'random').mockReturnValue(0.5);
    replaceFacility(platform, { isDebugMode: () => isDebugMode });
    replaceFacility(http, { request: async () => ({ status: 200, headers: {}, text: 'ok' }) });
    api.getConfigManager().updateConfig({ api: { apiMinWaitTime: 1000, apiMaxWaitTime: 5000 } });

    // The clock starts at 0, so the time of the answer is the wait itself. Advancing by 5000
    // covers the longest wait the configuration allows.
    jest.useFakeTimers({ now: 0 });
    const answeredAt = call({}).then(() => Date.now());
    await jest.advanceTimersByTimeAsync(5000);
    jest.useRealTimers();
    expect(await answeredAt).toBe(waitTime);
  });

  it('is spared while its cache entry is fresh', async () => {
    const now = jest.spyOn(Date, 'now');
    const callAt = (time: number) => {
      now.mockReturnValue(time);
      return call({ cache: { name: 'things', key: () => 'all', maxAge: 1000 } });
    };
    // The caller alters the object it was given. The next read must still yield `ok: true`, so the
    // cache may not share its entry with callers.
    Object.assign(await callAt(0), { ok: 'changed by its caller' });
    // An entry exactly as old as `maxAge` still counts as fresh; one millisecond more and the
    // server is asked again.
    expect(await callAt(1000)).toEqual({ ok: true });
    expect(requests).toHaveLength(1);
    await callAt(1001);
    expect(requests).toHaveLength(2);
  });
});

describe('a bad answer', () => {
  // Promises 99 bytes, sends 9 and drops the connection. Destroying it in the write's callback
  // lets the first bytes leave before the cut.
  const cutOff: Responder = (response) => {
    response.writeHead(200, { 'Content-Type': 'application/json', 'Content-Length': 99 });
    response.write('{"list":[', () => response.destroy());
  };

  // The last but two cases onwards show a service's own words reaching the person. A 200 fails as
  // well when its body says `success: false` or has both errors and codes, and errors by field get
  // the field's name in front of each message.
  it.each<[string, Responder, string]>([
    ['broken JSON', answer(200, '{"list":['), GENERIC_ERROR_TEXT],
    ['a cut-off body', cutOff, GENERIC_ERROR_TEXT],
    ['a gateway page', answer(502, '<html>Bad Gateway</html>', 'text/html'), GENERIC_ERROR_TEXT],
    ['a portal page', answer(200, '<html>Sign in</html>', 'text/html'), INVALID],
    ['nothing', answer(200, '', 'text/plain'), INVALID],
    ['null', answer(200, 'null'), INVALID],
    ['another shape', answer(200, '{"list":7}'), INVALID],
    ['success false', answer(200, '{"success":false,"reason":"Too late"}'), 'Too late'],
    ['errors with codes', answer(200, '{"errors":["No","Never"],"error_codes":["no"]}'), 'No, Never'],
    ['errors by field', answer(422, '{"errors":{"email":["is taken","is odd"]}}'), 'Email is taken. Email is odd'],
  ])('ends in a readable error: %s', async (_name, responder, message) => {
    respond = responder;
    // For `{"list":7}` the mutator calls a `map` that a number lacks. `fail` turns that TypeError
    // into the invalid response text.
    const error = await failureOf(call({ mutator: (body) => (body.list as string[]).map(String) }));
    expect(error).toBeInstanceOf(APIError);
    expect(error).toHaveProperty('message', message);
  });

  it('passes the global handlers, unless the route recovers or another engine failed', async () => {
    const seen: [boolean, number][] = [];
    api.ombrixAPI.addGlobalErrorHandler(
      (facts, failure) => seen.push([facts.needsAuthorization, getStatus(failure)]),
      'test',
    );
    respond = answer(401, '{"error":"Signed out"}');

    await expect(call({ needsAuthorization: false })).rejects.toThrow('Signed out');
    // Any value but undefined counts as a recovery, even false, and the handlers are then not
    // called.
    expect(await call<boolean>({ beforeError: () => false })).toBe(false);
    // The upload fails inside this route's `data`, so the error belongs to the other engine's
    // route and this engine's handlers stay silent.
    const upload = () => api.zemloxAPI.addDocument({ vaultID: 'vault', document: {} });
    expect(getStatus(await failureOf(call({ data: upload })))).toBe(401);
    api.ombrixAPI.removeGlobalErrorHandler('test');
    await failureOf(call({}));
    expect(seen).toEqual([[false, 401]]);
  });

  it.each([
    [{ response: { body: { reason: 'invalid-token' } } }, 'Invalid Token'],
    [{ errors: [{ message: 'Declined' }, 'Try again'] }, 'Declined, Try again'],
    [new APIError('', { response: { body: 'Down for repairs' } }), 'Down for repairs'],
    [{}, GENERIC_ERROR_TEXT],
  ])('%j reads "%s"', (value, message) => {
    expect(getErrorMessage(value)).toBe(message);
  });
});

describe('secrets', () => {
  it('stay out of errors and of the log', async () => {
    const log = jest.spyOn(console, 'log').mockImplementation(() => {});
    replaceFacility(platform, { isDebugMode: () => true });
    api.ombrixAPI.setAuthToken('SECRET');
    respond = answer(500, '{"echo":"SECRET"}');

    const headers = { 'X-Key': 'SECRET' };
    const errors = await Promise.all([
      failureOf(
        call({ url: () => path`/invitations/${'SECRET'}`, headers, data: (args) => args }, { token: 'SECRET' }),
      ),
      failureOf(call({ method: 'POST', url: () => configuredURL('https://other.test/SECRET?key=SECRET') })),
    ]);
    // By default `inspect` stops a few levels down, and a secret lying deeper would go unnoticed.
    expect(inspect([errors, log.mock.calls], { depth: 20 })).not.toContain('SECRET');
    expect(inspect(log.mock.calls)).toContain('API REQUEST: https://practice.test/api/v2/invitations/*');
    expect(errors[0]).toHaveProperty('response.status', 500);
  });

  it('the session token lies in the secure store, and a slow write never outlasts a sign-out', async () => {
    // Taken before the replacement below, whose slow version would otherwise end up calling
    // itself.
    const { setItem } = secureStorage;
    const pause = () => new Promise((resolve) => setTimeout(resolve, 5));
    api.ombrixAPI.setAuthToken('first');
    await pause();
    expect(await secureStorage.getItem('_ombrixSessionToken')).toBe('first');
    expect(await storage.getItem('_ombrixSessionToken')).toBeNull();

    const slowWrite = pause();
    replaceFacility(secureStorage, { setItem: (key, value) => slowWrite.then(() => setItem(key, value)) });
    api.ombrixAPI.setAuthToken('second');
    // The removal queues behind the slow write. Run side by side, the removal would finish first
    // and the late write would leave `second` in the store.
    api.ombrixAPI.setAuthToken();
    await slowWrite.then(pause);
    expect(await secureStorage.getItem('_ombrixSessionToken')).toBeNull();
  });
});
