import cookie from '@fastify/cookie';
import formbody from '@fastify/formbody';
import multipart from '@fastify/multipart';
import Fastify, { type FastifyError, type FastifyInstance } from 'fastify';
import { Refusal } from './refusal';

const MAX_BODY_BYTES = 25 * 1024 * 1024;

/** A server that reads what the app sends and answers failures the way the app reads them. */
export async function createServer(): Promise<FastifyInstance> {
  const server = Fastify({
    bodyLimit: MAX_BODY_BYTES,
    forceCloseConnections: true,
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
  });
  await server.register(cookie);
  await server.register(formbody);
  await server.register(multipart, { limits: { fileSize: MAX_BODY_BYTES } });

  // The app names JSON as the content type even when it sends no body.
  const parseJSON = server.getDefaultJsonParser('error', 'error');
  server.addContentTypeParser<string>('application/json', { parseAs: 'string' }, (request, text, done) =>
    text ? parseJSON(request, text, done) : done(null, {}),
  );

  server.setErrorHandler<FastifyError | Refusal>((error, request, reply) => {
    if (error instanceof Refusal) return reply.code(error.status).send(error.body);
    const status = error.statusCode ?? 500;
    if (status >= 500) console.error(`${request.method} ${request.routeOptions.url} failed:`, error);
    return reply.code(status).send({ errors: [error.message] });
  });
  return server;
}
