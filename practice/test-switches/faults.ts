/*
 * Keeps a waiting list of faults per scope and plays them on incoming requests. playFault takes
 * the first fault with calls left whose route matches, uses up one call, waits if asked, then
 * answers in place of the real handler. A false result lets the request go on to its handler.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { areaState, type Platform } from '../area';
import type { FaultPlan } from './plans';

const ERROR_BODY = { errors: ['The practice platform was told to fail.'] };
const ERROR_PAGE = '<!doctype html><html><body><h1>Bad Gateway</h1></body></html>';
const CUT_ANSWER = 'HTTP/1.1 200 OK\r\ncontent-type: application/json\r\ncontent-length: 100\r\n\r\n{"succ';
/** A browser quietly repeats a request whose connection just closes, but not one answered with this. */
const NO_ANSWER = 'dropped\r\n\r\n';

export const faultsByScope = areaState(() => new Map<string, FaultPlan[]>());

function meets({ route }: FaultPlan, request: FastifyRequest): boolean {
  const [method, ending = ''] = route.split(' ');
  const piecesOf = (path: string) => path.split('/').filter(Boolean).reverse();
  const actual = piecesOf(request.url.replace(/\?.*/, ''));
  return (
    method === request.method && piecesOf(ending).every((piece, index) => piece === '*' || piece === actual[index])
  );
}

/** Plays the first waiting fault that the request meets. Returns whether that answered it. */
export async function playFault(
  platform: Platform,
  scope: string,
  request: FastifyRequest,
  reply: FastifyReply,
): Promise<boolean> {
  const fault = faultsByScope(platform)
    .get(scope)
    ?.find((candidate) => candidate.times !== 0 && meets(candidate, request));
  if (!fault) return false;
  // Counted down before the wait, so a second request arriving meanwhile can't use the same call.
  // Without a count, 1 becomes 0 and the fault is spent.
  fault.times = (fault.times ?? 1) - 1;

  const { delay, answer, status, body } = fault;
  if (delay) await sleep(delay, undefined, { ref: false });
  if (delay && !answer && !status && !body) return false;

  if (answer === 'drop' || answer === 'cut') {
    // Fastify must let go of the reply, since the raw text goes straight to the socket.
    reply.hijack();
    request.socket.end(answer === 'cut' ? CUT_ANSWER : NO_ANSWER);
  } else if (answer === 'html')
    await reply
      .code(status ?? 502)
      .type('text/html')
      .send(ERROR_PAGE);
  else if (answer === 'empty') await reply.code(status ?? 200).send();
  else await reply.code(status ?? 500).send(body ?? ERROR_BODY);
  return true;
}
