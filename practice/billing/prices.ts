import type { FastifyInstance } from 'fastify';
import { areaState, type Platform } from '../area';
import type { Visit } from '../data/visit';
import { accessibleUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { settingsFor } from '../visit-types/offers';

/** What each patient was last told that a visit costs, in currency units. */
const quotesOf = areaState(() => new Map<string, number>());

const quoteKey = (...ids: unknown[]) => ids.map(String).join(':');

/** Whether the visit can begin only with a card that pays for it. */
export function needsCard(platform: Platform, visit: Visit): boolean {
  const { patient_id, preferred_physician_id, visit_type_id } = visit;
  if (visit.kind === 'quick') return false;
  const settings = settingsFor(platform, visit_type_id, preferred_physician_id);
  if (settings.billing_require_credit_card !== 'as-required')
    return settings.billing_require_credit_card === 'required';
  const quote = quotesOf(platform).get(quoteKey(patient_id, preferred_physician_id, visit_type_id));
  return (quote ?? settings.billing_default_price_cents ?? 0) > 0;
}

export function addPriceRoute(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/visit_price_calculations', (request) => {
    const input = inputOf(request);
    const patient = accessibleUser(platform, request, input.text('patient_id'));
    const visitType = platform.data.visitTypes.require(input.text('visit_type_id'));
    if (!patient.practice_ids.includes(visitType.practice_id)) throw forbidden();

    const settings = settingsFor(platform, visitType.id, input.text('provider_id'));
    const insurance = input.record('insurance');
    const isInsured = insurance.has('policy_number') && !insurance.flag('no_insurance');
    const total =
      ((isInsured ? settings.insurance_manual_price_cents : settings.billing_default_price_cents) ?? 0) / 100;
    quotesOf(platform).set(quoteKey(patient.id, input.text('provider_id'), visitType.id), total);
    return { success: true, total, invoice: { copay: null, coinsurance: null, fixed_price: total } };
  });
}
