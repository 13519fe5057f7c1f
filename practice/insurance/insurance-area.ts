import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { type Area, areaState, type Platform } from '../area';
import type { User } from '../data/user';
import { accessibleUser, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { seededUser } from '../users/seed';
import { fromStoredText, toStoredText, vaultOf } from '../vault/vaults';

/** How often in a row an insurer is asked in vain about one patient. */
const MAX_FAILED_CHECKS = 3;

/** Nobody answers there. */
const UNREACHABLE_INSURER = 'Quiet Shore Health';

const INSURER_NAMES = TEST_PROVIDER_PRACTICE.coverage_plan_options
  .map(({ payer_name }) => payer_name)
  .filter((name) => name !== 'Other');

/** Every practice works with all of them. */
const INSURERS = [...INSURER_NAMES, UNREACHABLE_INSURER].map((name, index) => ({
  id: index + 1,
  name,
  handle: name.toLowerCase().replaceAll(' ', '_'),
}));

const failedChecksOf = areaState(() => new Map<User, number>());

/** An insurer knows every policy number but those that begin with a zero. */
const isCovered = (insurance: Input) => /^[^0]/.test(insurance.text('policy_number'));

function recordCheck(patient: User, result: { validated: boolean; invalid: boolean }): void {
  const insurance_last_validated_at = new Date().toISOString();
  patient.extras = { ...patient.extras, insurance_last_validated_at, insurance_validation_result: result };
}

/** The demo's family is on the guarantor's policy, which has been checked. */
function seedFamilyPolicy(platform: Platform): void {
  const holder = seededUser(platform, 'family@example.test');
  const [insurer] = INSURERS;
  const policy = {
    no_insurance: false,
    trading_partner_id: insurer?.id,
    trading_partner_handle: insurer?.handle,
    trading_partner_name: insurer?.name,
    trading_partner_label: insurer?.name,
    policy_holder_first_name: holder.first_name,
    policy_holder_last_name: holder.last_name,
    policy_holder_dob: holder.dob?.replace(/(\d+)-(\d+)-(\d+)/, '$2/$3/$1'),
    policy_number: '7304418',
    group_number: 'WC-20',
    policy_type: 'PPO',
  };
  for (const person of [holder, ...platform.data.dependentsOf(holder)]) {
    const relation = person.gender === 'male' ? 'son' : 'daughter';
    const insurance = { ...policy, relationship_to_patient: person === holder ? 'self' : relation };
    const { documents } = vaultOf(platform, person);
    const stored = new Input(fromStoredText(documents.get(person.vault_health_doc_id) ?? ''));
    documents.set(person.vault_health_doc_id, toStoredText({ ...stored.fields, insurance }));
    recordCheck(person, { validated: true, invalid: false });
  }
}

export const insuranceArea: Area = {
  seed: seedFamilyPolicy,

  routes(server, platform) {
    const failedChecks = failedChecksOf(platform);

    server.get('/api/v2/trading_partners', (request) => {
      signedInUser(platform, request);
      return { trading_partners: INSURERS };
    });

    server.post('/api/v2/insurance_validations', (request) => {
      const input = inputOf(request);
      const patient = accessibleUser(platform, request, input.text('patient_id'));
      if (!patient.practice_ids.includes(Number(input.text('practice_id')))) throw forbidden();

      const insurance = input.record('insurance');
      const failedBefore = failedChecks.get(patient) ?? 0;
      const left = MAX_FAILED_CHECKS - failedBefore;
      // Without an insurer to ask, no check is used up.
      const insurer = INSURERS.find(({ id }) => id === insurance.number('trading_partner_id'));
      if (!insurer || insurance.flag('no_insurance'))
        return { validated: false, invalid: true, remaining_third_party_requests: left };
      if (insurer.name === UNREACHABLE_INSURER && left > 0)
        return { validated: false, invalid: false, communication_error: true, remaining_third_party_requests: left };

      const validated = left > 0 && isCovered(insurance);
      const failed = validated ? 0 : Math.min(failedBefore + 1, MAX_FAILED_CHECKS);
      failedChecks.set(patient, failed);
      const result = { validated, invalid: !validated };
      recordCheck(patient, result);
      return { ...result, remaining_third_party_requests: MAX_FAILED_CHECKS - failed };
    });
  },
};
