import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server, type Socket } from 'socket.io';

export interface DeveloperHost {
  address: string;
  /** What the phone sent, with the lists of printed values read from their text. */
  received: { event: string; data: unknown }[];
  reports: string[];
  /** Has a command run as by this sender. Only "dev" has been told the device's secret. */
  run(command: string, senderID?: string): void;
  close(): Promise<void>;
}

/** Stands in for the computer of a developer who watches the app from afar. */
export async function startDeveloperHost(): Promise<DeveloperHost> {
  const received: DeveloperHost['received'] = [];
  const reports: string[] = [];
  let phone: Socket | undefined;
  let secret: unknown;

  const server = createServer((request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://host');
    // A browser asks first whether it may.
    if (request.method === 'GET' && pathname === '/error') reports.push(searchParams.get('error') ?? '');
    for (const what of ['Origin', 'Headers']) response.setHeader(`Access-Control-Allow-${what}`, '*');
    response.end(JSON.stringify(searchParams.get('senderID') === 'dev' ? { secret } : {}));
  });
  const sockets = new Server(server, { cors: { origin: '*' } });
  sockets.on('connection', (socket) => {
    phone = socket;
    socket.onAny((event: string, data?: { secret?: unknown; args?: string }) => {
      if (event === 'subscribe') secret = data?.secret;
      received.push({ event, data: data?.args ? JSON.parse(data.args) : data });
    });
    socket.emit('connection');
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));

  return {
    address: `127.0.0.1:${(server.address() as AddressInfo).port}`,
    received,
    reports,
    run: (command, senderID = 'dev') => phone?.emit('run', { senderID, command }),
    async close() {
      const closing = sockets.close();
      // Otherwise it waits for connections that the browser keeps for later.
      server.closeAllConnections();
      await closing;
    },
  };
}
