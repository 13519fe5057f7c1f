import type { Eligibility } from '#/api/routes/insurance-routes';
import { settings } from '#/core/config/settings';
import { type Locale, langTerm } from '#/locales/terms';
import { formatPhoneNumber } from './contact-details';

/** Insurance that is not verified is no error but an outcome without success. */
export interface EligibilityOutcome {
  success: boolean;
  /** Why not, for the patient. */
  message?: string;
  /** Absent where the insurer was not asked. */
  remainingAttempts?: number;
}

function adviceFor(remainingAttempts: number, isRequired: boolean) {
  if (remainingAttempts !== 0) return 'insurance_validation_make_sure_info_correct';
  return isRequired
    ? 'insurance_validation_valid_insurance_required'
    : 'insurance_validation_continue_without_insurance';
}

/** Turns an insurer's answer into a pass or a fail. `isRequired`: the practice requires validated insurance. */
export function evaluateEligibility(locale: Locale, answer: Eligibility, isRequired = false): EligibilityOutcome {
  const remainingAttempts = answer.remaining_third_party_requests ?? 0;
  if (answer.communication_error) {
    const supportPhone = formatPhoneNumber(settings.supportPhone);
    const message = langTerm(locale, 'insurance_validation_communication_error', { supportPhone });
    return { success: false, message, remainingAttempts };
  }
  if (answer.validated && (isRequired || !answer.invalid)) return { success: true, remainingAttempts };

  const verdict = langTerm(locale, 'insurance_validation_remaining_attempts', { remainingAttempts });
  const advice = langTerm(locale, adviceFor(remainingAttempts, isRequired));
  return { success: false, message: `${verdict}. ${advice}.`, remainingAttempts };
}
