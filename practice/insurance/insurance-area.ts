/*
 * Lists the insurers and answers coverage checks with a budget of failures per patient. A check
 * settles access to the patient first, then the insurer, and only then touches the count, which is
 * kept per platform under the user object. A success clears the count, and each counted outcome is
 * also recorded on the patient.
 */
import { type Area, areaState } from '../area';
import type { User } from '../data/user';
import { accessibleUser, signedInUser } from '../http/authentication';
import { type Input, inputOf } from '../http/input';
import { forbidden } from '../http/refusal';
import { INSURERS, recordCheck, UNREACHABLE_INSURER } from './insurers';
import { seedPolicies } from './seed';

/** How often in a row an insurer is asked in vain about one patient. */
const MAX_FAILED_CHECKS = 3;

const failedChecksOf = areaState(() => new Map<User, number>());

/** An insurer knows every policy number but those that begin with a zero. */
const isCovered = (insurance: Input) => /^[^0]/.test(insurance.text('policy_number'));

export const insuranceArea: Area = {
  seed: seedPolicies,

  routes(server, platform) {
    const failedChecks = failedChecksOf(platform);

    server.get('/api/v2/trading_partners', (request) => {
      signedInUser(platform, request);
      return { trading_partners: INSURERS };
    });

    server.post('/api/v2/insurance_validations', (request) => {
      const input = inputOf(request);
      const patient = accessibleUser(platform, request, input.text('patient_id'));
      // Access to the patient is not enough: the practice named must be one of the patient's.
      if (!patient.practice_ids.includes(Number(input.text('practice_id')))) throw forbidden();

      const insurance = input.record('insurance');
      const failedBefore = failedChecks.get(patient) ?? 0;
      const left = MAX_FAILED_CHECKS - failedBefore;
      // Without an insurer to ask, no check is used up.
      const insurer = INSURERS.find(({ id }) => id === insurance.number('trading_partner_id'));
      if (!insurer || insurance.flag('no_insurance'))
        return { validated: false, invalid: true, remaining_third_party_requests: left };
      // Once the budget is spent, this insurer gets the ordinary failed answer below instead of a
      // communication error.
      if (insurer.name === UNREACHABLE_INSURER && left > 0)
        return { validated: false, invalid: false, communication_error: true, remaining_third_party_requests: left };

      const validated = left > 0 && isCovered(insurance);
      // With two earlier failures and the number `0123`, the count becomes 3 and none remain. From
      // then on `left` is 0, so even `A1` fails and the count stays at 3.
      const failed = validated ? 0 : Math.min(failedBefore + 1, MAX_FAILED_CHECKS);
      failedChecks.set(patient, failed);
      const result = { validated, invalid: !validated };
      recordCheck(patient, result);
      return { ...result, remaining_third_party_requests: MAX_FAILED_CHECKS - failed };
    });
  },
};
