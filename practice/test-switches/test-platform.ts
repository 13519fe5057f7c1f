import { type RunningPracticePlatform, startPracticePlatform } from '../platform';
import { TestSwitches } from './client';
import { requestJSON } from './request-json';

/** For the platform's own tests. Call at the top of a file: one platform then runs for all its tests. */
export function useTestPlatform() {
  let running: RunningPracticePlatform;
  beforeAll(async () => {
    running = await startPracticePlatform({ port: 0 });
  });
  afterAll(() => running.close());

  return {
    get switches() {
      return new TestSwitches(running.origin);
    },

    /** Calls a route such as "GET /api/v3/current_user", as the person or as nobody. */
    call<Body = Record<string, unknown>>(
      person: { token: string } | null,
      route: string,
      body?: object,
      headers: Record<string, string> = {},
    ) {
      const [method = '', path = ''] = route.split(' ');
      const token = person && { 'secure-authentication-token': person.token };
      return requestJSON<Body>(method, running.origin + path, body, { ...token, ...headers });
    },
  };
}
