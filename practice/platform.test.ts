/*
 * Starts the platform on real loopback ports and checks that a port in use is reported, and which
 * requests it answers itself or hands to the bundler behind it.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';
import { startPracticePlatform } from './platform';
import { requestJSON } from './test-switches/request-json';

test('a taken port is refused', async () => {
  const first = await startPracticePlatform({ port: 0 });
  const port = Number(new URL(first.origin).port);
  // The first platform must still be running here, or the port would be free again.
  await expect(startPracticePlatform({ port })).rejects.toMatchObject({ code: 'EADDRINUSE' });
  await first.close();
});

test('unknown requests and web sockets go on to the bundler, unknown API routes do not', async () => {
  // This bundler echoes the body of a request and sends each new web socket the path it was opened
  // with, so the answers below show who gave them.
  const bundler = createServer((request, response) => request.pipe(response)).listen(0, '127.0.0.1');
  new WebSocketServer({ server: bundler }).on('connection', (socket, request) => socket.send(String(request.url)));
  await once(bundler, 'listening');
  const metroOrigin = `http://127.0.0.1:${(bundler.address() as AddressInfo).port}`;
  const platform = await startPracticePlatform({ port: 0, metroOrigin });

  try {
    expect((await requestJSON('POST', `${platform.origin}/symbolicate`, { stack: [] })).body).toEqual({ stack: [] });
    // The echo would have answered with 200, so the 404 comes from the platform itself.
    expect((await requestJSON('GET', `${platform.origin}/api/v2/nothing`)).status).toBe(404);
    const [message] = await once(new WebSocket(`${platform.origin.replace('http', 'ws')}/hot`), 'message');
    expect(String(message)).toBe('/hot');
  } finally {
    await platform.close();
    bundler.close();
  }
});
