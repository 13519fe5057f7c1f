import type { BrowserContext } from '@playwright/test';

/** Collects what a sound app never does: console errors, uncaught errors and requests to other origins. */
export async function watchForTrouble(context: BrowserContext, origin: string, trouble: string[]): Promise<void> {
  const { host } = new URL(origin);
  const isForeign = (url: URL) => /^(http|ws)s?:$/.test(url.protocol) && url.host !== host;

  context.on('console', (message) => {
    if (message.type() === 'error') trouble.push(`console error: ${message.text()} (${message.location().url})`);
  });
  context.on('weberror', (event) => trouble.push(`uncaught: ${event.error().stack || event.error().message}`));
  context.on('request', (request) => {
    if (isForeign(new URL(request.url()))) trouble.push(`request to another origin: ${request.url()}`);
  });
  context.on('page', (page) =>
    page.on('websocket', (socket) => {
      if (isForeign(new URL(socket.url()))) trouble.push(`request to another origin: ${socket.url()}`);
    }),
  );
}
