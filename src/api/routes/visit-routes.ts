/*
 * Reads a single visit and changes it: its physician, type, patient and state, its signature and
 * its survey. Changes that affect the price send the insurance along and return the translated
 * visit without further lookups. `getVisit` alone goes on to `withVisitTypeData`, which fetches
 * the related type and provider. State changes go through one route whose URL names the step to
 * take.
 */
import type { InsuranceData } from '#/core/records/insurance';
import type { ChartTemplate } from '#/core/records/practice';
import type { VisitRecord } from '#/core/records/visit';
import { route } from '../route';
import { path } from '../route-url';
import { translateGetVisitResponse, type VisitPayload, type VisitsAnswer } from '../translators/visits';
import type { IDs, Maybe } from './arguments';
import { withVisitTypeData } from './visit-type-data';

/**
 * Names steps, not states: `schedule` is the step, and 'scheduled' is the state that it leads to.
 */
export type VisitTransition =
  | 'submit'
  | 'schedule'
  | 'begin_impending'
  | 'confirm'
  | 'initiate'
  | 'start'
  | 'requeue'
  | 'reschedule'
  | 'end'
  | 'cancel';

/** The price follows from the patient, the provider and the visit type, so a change of any carries the insurance. */
interface PricedChange extends IDs<'visitID'> {
  /**
   * Optional here and sent as `insurance_data`; `createVisit` sends the same kind of value as
   * `insurance`.
   */
  insurance?: Maybe<InsuranceData>;
}

export const visitRoutes = {
  /** For a `glance` at the visit itself one request does, in place of a row of them. */
  getVisit: route<IDs<'visitID'> & { glance?: boolean }, VisitsAnswer, VisitPayload>({
    required: ['visitID'],
    url: ({ visitID }) => path`/visits/${visitID}`,
    // Without `glance`, the lookups are part of the call, so if one of them fails, `getVisit`
    // fails as a whole.
    mutator: (answer, call) => {
      const visit = translateGetVisitResponse(answer);
      return call.args.glance ? visit : withVisitTypeData(visit, call);
    },
  }),

  updateVisitPreferredPhysician: route<
    PricedChange & IDs<'providerID'> & { firstAvailable?: Maybe<boolean> },
    VisitsAnswer,
    VisitPayload
  >({
    required: ['visitID', 'providerID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/update_preferred_physician`,
    // A missing or null `firstAvailable` goes out as false, so leaving it out clears the
    // preference instead of keeping it.
    data: ({ providerID, firstAvailable, insurance }) => ({
      preferred_physician_id: providerID,
      prefers_first_available: firstAvailable ?? false,
      insurance_data: insurance,
    }),
    mutator: translateGetVisitResponse,
  }),

  updatePreferedPhysician: route<IDs<'visitID' | 'providerID'>>({
    required: ['visitID', 'providerID'],
    method: 'PUT',
    // Not the same request as `updateVisitPreferredPhysician`: it goes by PUT to another address,
    // carries neither the insurance nor the first-available choice, and leaves the answer
    // untranslated.
    url: ({ visitID }) => path`/visits/${visitID}/reassign_visit_preferred_physician`,
    data: ({ providerID }) => ({ preferred_physician_id: providerID }),
  }),

  updateVisitVisitType: route<PricedChange & IDs<'visitTypeID'>, VisitsAnswer, VisitPayload>({
    required: ['visitID', 'visitTypeID'],
    method: 'PUT',
    url: ({ visitID }) => path`/visits/${visitID}/update_visit_type`,
    // The answer is translated only, so the new type's own record has to be loaded separately if
    // the caller needs it.
    data: ({ visitTypeID, insurance }) => ({ visit_type_id: visitTypeID, insurance_data: insurance }),
    mutator: translateGetVisitResponse,
  }),

  updateVisitPatient: route<PricedChange & IDs<'patientID'>, VisitsAnswer, VisitPayload>({
    required: ['visitID', 'patientID'],
    method: 'PUT',
    url: ({ visitID }) => path`/visits/${visitID}/update_patient`,
    data: ({ patientID, insurance }) => ({ patient_id: patientID, insurance_data: insurance }),
    mutator: translateGetVisitResponse,
  }),

  /** Takes a step, and gives the state that the step has led to. */
  updateVisitState: route<
    IDs<'visitID'> & { state: VisitTransition | Uppercase<VisitTransition> },
    { state?: string },
    string
  >({
    required: ['visitID', 'state'],
    method: 'PUT',
    // Callers may write the step in either case; 'SCHEDULE' becomes `/transition/schedule`.
    url: ({ visitID, state }) => path`/visits/${visitID}/transition/${state.toLowerCase()}`,
    // Gives the state as text, or undefined if the answer has none, and not a visit payload to
    // merge.
    mutator: (answer) => answer.state,
  }),

  cancelVisit: route<IDs<'visitID'>>({
    required: ['visitID'],
    method: 'POST',
    // An endpoint of its own, apart from the `cancel` step of `updateVisitState`, and it does not
    // give back the new state.
    url: ({ visitID }) => path`/visits/${visitID}/cancel_visit`,
  }),

  signVisit: route<IDs<'visitID'>, VisitRecord>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/sign`,
  }),

  saveVisitSurvey: route<IDs<'visitID' | 'visitSurveyID'> & { data: readonly object[] }>({
    required: ['visitID', 'visitSurveyID', 'data'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/rate`,
    // The visit's ID goes into the body as well as the URL, and the answers stay one list under
    // `data`.
    data: ({ visitID, visitSurveyID, data }) => ({
      visit_survey: { visit_id: visitID, visit_survey_id: visitSurveyID, data },
    }),
  }),

  getChartQuestionTemplate: route<IDs<'templateID'>, { chart_question_template?: ChartTemplate }, ChartTemplate>({
    required: ['templateID'],
    url: ({ templateID }) => path`/chart_question_templates/${templateID}`,
    // Unwraps the template; an answer without one gives undefined.
    mutator: (answer) => answer.chart_question_template,
  }),
};
