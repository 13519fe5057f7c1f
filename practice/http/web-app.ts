/*
 * Delivers the web app in one of two ways: as files from a build directory, or by relaying HTTP
 * requests and WebSocket upgrades to a bundler at another origin. HTTP relaying starts in a hook
 * that runs before body parsing, because the raw request stream can be piped on only while nobody
 * has read it.
 */
import { request as httpRequest, type IncomingMessage } from 'node:http';
import { connect } from 'node:net';
import { resolve } from 'node:path';
import type { Duplex } from 'node:stream';
import type { FastifyInstance } from 'fastify';

const PLATFORM_PATH = /^\/(api|users|vault|cards|maps|errors|__test)\//;

export async function serveWebBuild(server: FastifyInstance, webRoot: string): Promise<void> {
  // Loaded only here: most tests serve no files.
  const { fastifyStatic } = await import('@fastify/static');
  await server.register(fastifyStatic, { root: resolve(webRoot) });
}

/** Passes requests for which the platform has no route on to the development bundler, their bodies unread. */
export function passUnknownRequests(server: FastifyInstance, metroOrigin: string): void {
  const { hostname, port } = new URL(metroOrigin);
  server.addHook('onRequest', (request, reply, done) => {
    // A path under the platform's prefixes stays here even without a route, so a mistyped API call
    // gets the platform's own 404 instead of the bundler's answer.
    if (!request.is404 || PLATFORM_PATH.test(request.url)) return done();

    // From here on Fastify sends nothing for this request, so the handlers below must finish
    // `reply.raw` themselves.
    reply.hijack();
    const { method, url: path, headers } = request;
    const passed = httpRequest({ hostname, port, method, path, headers }, (answer) => {
      reply.raw.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.on('error', () => reply.raw.destroy()).pipe(reply.raw);
    });
    passed.on('error', () => {
      if (!reply.raw.headersSent) reply.raw.writeHead(502, { 'content-type': 'text/plain', refresh: '2' });
      reply.raw.end('The app is still starting.');
    });
    reply.raw.on('close', () => passed.destroy());
    request.raw.pipe(passed);
  });
}

export function passWebSocket(request: IncomingMessage, socket: Duplex, head: Buffer, metroOrigin: string): void {
  const { hostname, port } = new URL(metroOrigin);
  const metro = connect(Number(port), hostname);
  const headers = Object.entries(request.headers).map(([name, value]) => `${name}: ${String(value)}\r\n`);
  metro.write(`${request.method} ${request.url} HTTP/1.1\r\n${headers.join('')}\r\n`);
  // `head` holds bytes already read off the socket after the upgrade request; piping alone would
  // lose them.
  metro.write(head);
  metro.on('error', () => socket.destroy());
  socket.on('close', () => metro.destroy());
  socket.pipe(metro).pipe(socket);
}
