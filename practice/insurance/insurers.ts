import { TEST_PROVIDER_PRACTICE } from '#/devtools/fixtures/test-practices';
import type { User } from '../data/user';

/** Nobody answers there. */
export const UNREACHABLE_INSURER = 'Quiet Shore Health';

const INSURER_NAMES = TEST_PROVIDER_PRACTICE.coverage_plan_options
  .map(({ payer_name }) => payer_name)
  .filter((name) => name !== 'Other');

/** Every practice works with all of them. */
export const INSURERS = [...INSURER_NAMES, UNREACHABLE_INSURER].map((name, index) => ({
  id: index + 1,
  name,
  handle: name.toLowerCase().replaceAll(' ', '_'),
}));

/** What the patient's record tells of the latest check. */
export function recordCheck(patient: User, result: { validated: boolean; invalid: boolean }): void {
  const insurance_last_validated_at = new Date().toISOString();
  patient.extras = { ...patient.extras, insurance_last_validated_at, insurance_validation_result: result };
}
