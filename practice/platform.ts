import type { Duplex } from 'node:stream';
import type { FastifyInstance } from 'fastify';
import { PRACTICE_PASSWORD } from './accounts';
import type { Platform } from './area';
import { AREAS } from './areas';
import { Data } from './data/data';
import { createServer } from './http/server';
import { passUnknownRequests, passWebSocket, serveWebBuild } from './http/web-app';
import { PushHub } from './push/hub';
import { videoRoomsOf } from './video/rooms';

export interface PracticePlatformOptions {
  /** 0 takes any free port. */
  port: number;
  /** Of the seeded accounts. */
  password?: string;
  /** The folder of a web build to serve. */
  webRoot?: string;
  /** The development bundler, which gets the requests and web sockets that the platform doesn't know. */
  metroOrigin?: string;
  /** Where messages of the outbox are printed. With `metroOrigin` that is the terminal, else nowhere. */
  print?: (line: string) => void;
}

export interface RunningPracticePlatform {
  origin: string;
  close(): Promise<void>;
}

/** Starts a freshly seeded platform on the loopback interface. A taken port rejects with the code EADDRINUSE. */
export async function startPracticePlatform(options: PracticePlatformOptions): Promise<RunningPracticePlatform> {
  const { port, password = PRACTICE_PASSWORD, webRoot, metroOrigin } = options;
  const print = options.print ?? (metroOrigin ? console.log : () => {});
  const platform: Platform = { data: new Data(), push: new PushHub(), areas: AREAS, password, print, origin: '' };

  const server = await createServer();
  if (webRoot) await serveWebBuild(server, webRoot);
  else if (metroOrigin) passUnknownRequests(server, metroOrigin);
  await addAreas(server, platform);
  const webSockets = acceptWebSockets(server, platform, metroOrigin);

  async function close() {
    for (const socket of webSockets) socket.destroy();
    await server.close();
  }

  try {
    platform.origin = await server.listen({ port, host: '127.0.0.1' });
    for (const area of AREAS) area.seed?.(platform);
  } catch (error) {
    await close();
    throw error;
  }
  return { origin: platform.origin, close };
}

async function addAreas(server: FastifyInstance, platform: Platform): Promise<void> {
  server.setNotFoundHandler((request, reply) => {
    const [path] = request.url.split('?');
    return reply.code(404).send({ errors: [`The practice platform has no route ${request.method} ${path}.`] });
  });
  for (const area of AREAS) area.routes?.(server, platform);
  await server.register(
    async (switches) => {
      for (const area of AREAS) area.switches?.(switches, platform);
    },
    { prefix: '/__test' },
  );
}

function acceptWebSockets(server: FastifyInstance, platform: Platform, metroOrigin?: string): Set<Duplex> {
  const open = new Set<Duplex>();
  server.server.on('upgrade', (request, socket, head) => {
    open.add(socket);
    socket.on('close', () => open.delete(socket));
    socket.on('error', () => socket.destroy());

    if (request.url?.startsWith('/app/')) platform.push.accept(request, socket, head);
    else if (request.url === '/video') videoRoomsOf(platform).accept(request, socket, head);
    else if (metroOrigin) passWebSocket(request, socket, head, metroOrigin);
    else socket.destroy();
  });
  return open;
}
