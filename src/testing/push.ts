import { WebSocket } from 'ws';
import { replaceFacility } from '#/phone/facility';
import { push } from '#/phone/network/push';
import type { PushClient } from '#/phone/network/push-client';

/**
 * Call at the top of a test file: the real push client talks to the given practice platform over Node's sockets.
 * Every client is disconnected after its test.
 */
export function usePushServer(platform: { readonly origin: string }): void {
  const clients: PushClient[] = [];
  const createClient = push.createClient.bind(push);

  beforeEach(() => {
    Object.assign(globalThis, { WebSocket });
    replaceFacility(push, {
      createClient(options) {
        if (!options.origin) throw new Error('Tests reach only the local push server');
        const client = createClient({ ...options, origin: platform.origin });
        clients.push(client);
        return client;
      },
    });
  });

  afterEach(() => {
    for (const client of clients.splice(0)) client.disconnect();
  });

  // A channel catches up a moment after its subscription, and would log into the void.
  afterAll(() => {
    jest.useRealTimers();
    return new Promise((resolve) => setTimeout(resolve, 300));
  });
}
