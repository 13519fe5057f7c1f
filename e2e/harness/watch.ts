/*
 * Turns the events of a browser context into lines of text for one callback. It has to be attached
 * before the first page opens, because sockets are heard through each new page.
 */
import type { BrowserContext } from '@playwright/test';

/** Reports what a sound app never does: console errors, uncaught errors and requests to other origins. */
export async function watchForTrouble(
  context: BrowserContext,
  origin: string,
  report: (trouble: string) => void,
): Promise<void> {
  const { host } = new URL(origin);
  // Data and blob addresses don't count; the host includes the port, so another port on the same
  // machine is foreign.
  const isForeign = (url: URL) => /^(http|ws)s?:$/.test(url.protocol) && url.host !== host;

  context.on('console', (message) => {
    if (message.type() === 'error') report(`console error: ${message.text()} (${message.location().url})`);
  });
  context.on('weberror', (event) => report(`uncaught: ${event.error().stack || event.error().message}`));
  context.on('request', (request) => {
    if (isForeign(new URL(request.url()))) report(`request to another origin: ${request.url()}`);
  });
  context.on('page', (page) =>
    page.on('websocket', (socket) => {
      if (isForeign(new URL(socket.url()))) report(`request to another origin: ${socket.url()}`);
    }),
  );
}
