import { API, type APIOptions } from '#/api/api';
import { ombrixRoutes } from '#/api/routes/routes';
import { ConfigManager } from '#/core/config/config-manager';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { files } from '#/phone/files/files';
import { http } from '#/phone/network/http';
import { PRACTICE_PASSWORD } from '../../practice/accounts';
import { type RunningPracticePlatform, startPracticePlatform } from '../../practice/platform';
import { createNodeHTTP } from './node-http';

/** Sends this test's requests for `.test` addresses to a server of this machine, without request logs. */
export function connectTo(origin: string): void {
  const client = createNodeHTTP(origin);
  replaceFacility(http, client.http);
  replaceFacility(files, client.files);
  replaceFacility(platform, { isDebugMode: () => false });
}

export async function createAPI(options: Partial<APIOptions> = {}): Promise<API> {
  const api = new API({ configManager: new ConfigManager(), ...options });
  api.ombrixAPI.registerRoutes(ombrixRoutes);
  await api.start();
  return api;
}

/** Signs a seeded account in, makes its token and practice those of the API, and gives its user. */
export async function signIn(api: API, email: string) {
  const { current_user: user } = await api.ombrixAPI.loginUser({ email, password: PRACTICE_PASSWORD });
  if (!user) throw new Error(`${email} could not sign in`);
  api.ombrixAPI.setAuthToken(user.secure_authentication_token);
  for (const name of ['Practice-Id', 'OX-Practice-Id']) api.ombrixAPI.setDefaultHeader(name, user.primary_practice_id);
  return user;
}

/**
 * Call at the top of a test file: one practice platform runs for the file, and every `API` of its tests talks to it
 * over real HTTP. `callSwitch('/outbox')` reads a test switch; with a body, it posts to one.
 */
export function usePracticePlatform() {
  let running: RunningPracticePlatform;
  beforeAll(async () => {
    running = await startPracticePlatform({ port: 0 });
  });
  beforeEach(() => connectTo(running.origin));
  afterAll(() => running.close());

  return {
    get origin() {
      return running.origin;
    },
    async callSwitch<Answer = unknown>(path: string, body?: object): Promise<Answer> {
      const { status, text } = await http.request({
        method: body ? 'POST' : 'GET',
        url: `https://practice.test/__test${path}`,
        headers: { 'Content-Type': 'application/json' },
        body: body && JSON.stringify(body),
        timeLimit: 10_000,
      });
      if (status > 299) throw new Error(`${path} answered ${status}: ${text}`);
      return JSON.parse(text || 'null');
    },
  };
}
