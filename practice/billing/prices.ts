import type { FastifyInstance } from 'fastify';
import type { Platform } from '../area';
import type { User } from '../data/user';
import type { Visit } from '../data/visit';
import { accessibleUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { fromStoredText, vaultOf } from '../vault/vaults';
import { settingsFor } from '../visit-types/offers';

const isInsured = (insurance: Input) => Object.keys(insurance.fields).length > 0 && !insurance.flag('no_insurance');

function insuranceOf(platform: Platform, patient: User): Input {
  const record = vaultOf(platform, patient).documents.get(patient.vault_health_doc_id) ?? '';
  return new Input(fromStoredText(record)).record('insurance');
}

/** Whether the visit costs the patient what it costs the insured. An insurer from the list must have confirmed that. */
function isInsuredVisit(platform: Platform, { patient_id, practice_id }: Visit): boolean {
  const patient = platform.data.users.require(patient_id);
  const insurance = insuranceOf(platform, patient);
  if (!isInsured(insurance)) return false;
  const practice = new Input(platform.data.practices.require(practice_id).preferences);
  const isRequired = practice.flag('require_validated_insurance');
  const takesListed = practice.flag('accept_supported_insurance');
  if (isRequired || (takesListed && insurance.text('trading_partner_id'))) {
    const result = new Input(patient.extras.insurance_validation_result);
    return result.flag('validated') && !result.flag('invalid');
  }
  return takesListed || practice.flag('accept_manual_insurance');
}

function priceOf(platform: Platform, visitTypeID: unknown, providerID: unknown, forInsured: boolean): number {
  const settings = settingsFor(platform, visitTypeID, providerID);
  return ((forInsured ? settings.insurance_manual_price_cents : settings.billing_default_price_cents) ?? 0) / 100;
}

/** Whether the visit can begin only with a card that pays for it. */
export function needsCard(platform: Platform, visit: Visit): boolean {
  const { preferred_physician_id, visit_type_id } = visit;
  if (visit.kind === 'quick') return false;
  const { billing_require_credit_card } = settingsFor(platform, visit_type_id, preferred_physician_id);
  if (billing_require_credit_card !== 'as-required') return billing_require_credit_card === 'required';
  return priceOf(platform, visit_type_id, preferred_physician_id, isInsuredVisit(platform, visit)) > 0;
}

export function addPriceRoute(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/visit_price_calculations', (request) => {
    const input = inputOf(request);
    const patient = accessibleUser(platform, request, input.text('patient_id'));
    const visitType = platform.data.visitTypes.require(input.text('visit_type_id'));
    if (!patient.practice_ids.includes(visitType.practice_id)) throw forbidden();

    const total = priceOf(platform, visitType.id, input.text('provider_id'), isInsured(input.record('insurance')));
    return { success: true, total, invoice: { copay: null, coinsurance: null, fixed_price: total } };
  });
}
