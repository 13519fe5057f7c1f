import type { RouteRequest } from '#/component/navigation-services';
import type { ID } from '#/core/records/id';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import type { WillMountAnswer, WillMountArgs } from '#/navigation/route-entry';
import { type RequestServices, readInsurance, verifyInsurance } from '#/ui/people/patient-insurance';

// What the pages of a visit request check before they are entered.

/** When the check fails, the patient reads why and stays on the page that is shown. */
export function stayOnFailure(check: (args: WillMountArgs) => Promise<WillMountAnswer>) {
  return (args: WillMountArgs): Promise<WillMountAnswer> =>
    check(args).catch((error: unknown) => {
      args.app.showToastError(error);
      return false;
    });
}

export function toInsuranceForm(app: RequestServices['app'], mode: 'confirm' | 'verificationFailed'): RouteRequest {
  const message = langTerm(app.getLocale() ?? DEFAULT_LOCALE, 'valid_insurance_is_required_to_proceed');
  return { flow: 'requestVisitInsurance', props: { mode }, toast: { type: 'error', message } };
}

/** Where the practice requires validated insurance and the patient's is not: the way to put that right. */
export async function checkEligibility(
  services: RequestServices,
  patientID: ID | null | undefined,
): Promise<RouteRequest | undefined> {
  const { store } = services;
  const { selectors } = store;
  if (!selectors.getPracticePreferenceValue(store.getState(), 'require_validated_insurance', false)) return undefined;
  // First, since it tells whether another policy was saved after the last check.
  const insurance = await readInsurance(services, patientID);
  if (selectors.getUserInsuranceIsValidatedToday(store.getState(), patientID)) return undefined;

  const practiceID = selectors.getCurrentVisitPracticeID(store.getState());
  const answer = await verifyInsurance(services, { insurance, userID: patientID, practiceID });
  if (answer.validated === true && answer.invalid !== true) return undefined;
  return toInsuranceForm(services.app, answer.remaining_third_party_requests ? 'confirm' : 'verificationFailed');
}
