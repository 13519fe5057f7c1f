import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import { isChargeable } from '../cards/processor';
import { payingCard } from '../cards/saved-cards';
import type { User } from '../data/user';
import type { Visit } from '../data/visit';
import { forbidden, invalid } from '../http/refusal';
import { visitRequest } from '../visits/access';
import { moveVisit } from '../visits/announce';
import { visitAnswer } from '../visits/present-visit';
import { needsCard } from './prices';

function mayCharge({ data }: Platform, user: User, visit: Visit): boolean {
  const isOwner = data.practices.require(visit.practice_id).owner_id === user.id;
  return user.id === visit.preferred_physician_id || isOwner || user.role === 'admin';
}

/** Lets nobody into a visit that the patient's card would not pay. The app knows these words. */
export function authorizePayment(platform: Platform, visit: Visit): void {
  if (!needsCard(platform, visit)) return;
  const card = payingCard(platform, platform.data.users.require(visit.patient_id));
  if (!card) throw invalid('no-card-on-file');
  if (!isChargeable(card)) throw invalid('preauth-error');
}

export function addChargeRoutes(server: FastifyInstance, platform: Platform): void {
  function unpaidVisit(request: FastifyRequest) {
    const asked = visitRequest(platform, request);
    const { user, visit } = asked;
    if (!mayCharge(platform, user, visit)) throw forbidden();
    if (visit.state === 'paid') throw invalid('The visit has already been paid.');
    if (visit.state !== 'completed') throw invalid('Only a completed visit can be charged.');
    return asked;
  }

  server.post('/api/v2/visits/:visitID/charge', (request) => {
    const { user, visit, input } = unpaidVisit(request);
    const charge = input.record('visit');
    const price = charge.number('amount') ?? charge.number('base_price') ?? 0;
    if (price <= 0) throw invalid('The amount must be greater than 0.');

    const card = payingCard(platform, platform.data.users.require(visit.patient_id));
    if (!card) throw invalid('The patient has no card on file.');
    if (!isChargeable(card)) throw invalid("The patient's card was declined.");
    Object.assign(visit.extras, { copay: { price }, has_been_paid: true });
    moveVisit(platform, visit, 'paid', user);
    return visitAnswer(platform, visit);
  });

  server.put('/api/v2/visits/:visitID/set_reason_for_no_charge', (request) => {
    const { visit, input } = unpaidVisit(request);
    visit.extras.reason_for_no_charge = input.requiredText('reason');
    return { success: true };
  });
}
