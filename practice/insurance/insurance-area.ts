import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import { type Area, areaState } from '../area';
import type { User } from '../data/user';
import { accessibleUser, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';

/** How often in a row an insurer is asked in vain about one patient. */
const MAX_FAILED_CHECKS = 3;

/** Every practice works with all of them. */
const INSURERS = TEST_PROVIDER_PRACTICE.coverage_plan_options
  .filter(({ payer_name }) => payer_name !== 'Other')
  .map(({ payer_name: name }, index) => ({ id: index + 1, name, handle: name.toLowerCase().replaceAll(' ', '_') }));

const failedChecksOf = areaState(() => new Map<User, number>());

/** An insurer knows every policy number but those that begin with a zero. */
function isCovered(insurance: Input): boolean {
  const isKnown = INSURERS.some(({ id }) => id === insurance.number('trading_partner_id'));
  return isKnown && !insurance.flag('no_insurance') && /^[^0]/.test(insurance.text('policy_number'));
}

export const insuranceArea: Area = {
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

      const failedBefore = failedChecks.get(patient) ?? 0;
      const validated = failedBefore < MAX_FAILED_CHECKS && isCovered(input.record('insurance'));
      const failed = validated ? 0 : Math.min(failedBefore + 1, MAX_FAILED_CHECKS);
      failedChecks.set(patient, failed);

      const result = { validated, invalid: !validated };
      patient.extras = {
        ...patient.extras,
        insurance_last_validated_at: new Date().toISOString(),
        insurance_validation_result: result,
      };
      return { ...result, remaining_third_party_requests: MAX_FAILED_CHECKS - failed };
    });
  },
};
