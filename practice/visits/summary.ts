import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import { fullName } from '../data/user';
import { FINISHED_STATES, type Visit } from '../data/visit';
import { dateIn } from '../data/zoned-dates';
import { Input } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { mayReadRecords } from '../vault/access';
import { fromStoredText, vaultOfVisit } from '../vault/vaults';
import { visitRequest } from './access';
import { textPDF } from './text-pdf';

function listAnswers(platform: Platform, visit: Visit): string[] {
  const vault = vaultOfVisit(platform, visit);
  const { reason, description } = new Input(fromStoredText(vault.documents.get(visit.health_doc_id) ?? '')).fields;
  return [reason, description]
    .flat()
    .map((answer) => new Input(answer))
    .filter((answer) => answer.text('response'))
    .flatMap((answer) => ['', answer.text('label'), answer.text('response')]);
}

export function addSummaryRoute(server: FastifyInstance, platform: Platform): void {
  server.get('/api/v2/visits/:visitID/summary', (request, reply) => {
    const { user, visit } = visitRequest(platform, request);
    if (!mayReadRecords(user, vaultOfVisit(platform, visit).owner)) throw forbidden();
    if (!FINISHED_STATES.includes(visit.state)) throw invalid('The visit is not over yet.');

    const { users, practices } = platform.data;
    const summary = textPDF([
      `Visit Summary - ${practices.require(visit.practice_id).name}`,
      '',
      `Patient: ${fullName(users.require(visit.patient_id))}`,
      `Provider: ${fullName(users.require(visit.preferred_physician_id))}`,
      `Date: ${dateIn(user.timezone, Date.parse(visit.completed_at ?? visit.created_at))}`,
      `Status: ${visit.state}`,
      ...listAnswers(platform, visit),
    ]);
    return reply.type('application/pdf').send(summary);
  });
}
