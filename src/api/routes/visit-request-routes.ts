/*
 * Creates visits, books and moves appointments, and confirms or transfers a visit. The `data`
 * functions turn client arguments into the server's fields, with times passing through
 * `toServerTime` and `toServerDay`. Creating a visit first uploads its attachments to the vault,
 * so the body is ready only when the uploads are. Creating and scheduling unwrap `visit` from the
 * answer before translating it, and confirming a visit sends a second request for its terms
 * agreement.
 */
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { route } from '../route';
import { path } from '../route-url';
import { translateGetVisitResponse, type VisitPayload, type VisitsAnswer } from '../translators/visits';
import { type DateArgument, type IDs, type Identified, type Maybe, toServerDay, toServerTime } from './arguments';
import { type PickedFile, uploadAttachmentsToVault, type VaultAccess } from './picked-files';
import { withVisitTypeData } from './visit-type-data';

/** What the vault answers when a document is added. */
interface DocumentReference {
  document_id?: Maybe<string>;
}

interface NewVisit extends VaultAccess, IDs<'practiceID'>, Partial<IDs<'visitTypeID' | 'athenaAppointmentID'>> {
  /**
   * The ID names the preferred physician; `integration_schedulability` decides whether an external
   * appointment is passed on.
   */
  provider: Maybe<Pick<UserRecord, 'id' | 'integration_schedulability'>>;
  patient: Identified;
  healthDocument: DocumentReference;
  aasmState: string;
  prefersFirstAvailable?: Maybe<boolean>;
  attachments?: readonly PickedFile[];
  insurance?: Maybe<InsuranceData>;
  time?: Maybe<DateArgument>;
  /** In minutes. */
  estimatedDuration?: Maybe<number | string>;
}

/** With `visitID` it changes that appointment; without, it makes one and needs the practice and a document. */
interface Appointment extends IDs<'visitTypeID'>, Partial<IDs<'visitID' | 'practiceID'>> {
  provider: Identified;
  patient: Identified;
  date: Maybe<DateArgument>;
  time: Maybe<DateArgument>;
  duration_unit: string;
  duration_quantity: Maybe<number | string>;
  health_record?: DocumentReference;
}

interface NewTime extends IDs<'visitID'> {
  time: Maybe<DateArgument>;
  /** In minutes. */
  estimatedDuration: Maybe<number | string>;
}

/** Creating and scheduling wrap a whole visit answer in `visit`. */
interface WrappedVisitAnswer {
  visit?: VisitsAnswer;
}

/**
 * The arguments that both making and changing an appointment need; `scheduleVisit` adds two more
 * when it makes one.
 */
const APPOINTMENT_NEEDS = [
  'provider',
  'patient',
  'date',
  'time',
  'duration_unit',
  'duration_quantity',
  'visitTypeID',
] as const;

/**
 * Derives both the time and the day from the one `time` value, so the two fields cannot name
 * different moments. `scheduleVisit` does not use it, because there the caller gives `date` and
 * `time` separately.
 */
function timeFields({ time, estimatedDuration }: Partial<NewTime>) {
  return { time: toServerTime(time), date: toServerDay(time), estimated_duration_in_minutes: estimatedDuration };
}

/**
 * Gives the appointment's ID only if the provider's `integration_schedulability` is truthy. A
 * missing provider, a falsy flag or an empty ID all come out as undefined, never as false or null.
 */
function externalAppointmentOf({ provider, athenaAppointmentID }: NewVisit): ID | undefined {
  return (provider?.integration_schedulability && athenaAppointmentID) || undefined;
}

/**
 * A constant of its own as well as an entry in the table, since `confirmScheduleVisit` hands the
 * route itself to `call.call`.
 */
const createVisitTermsAgreement = route<IDs<'visitID'>>({
  required: ['visitID'],
  method: 'POST',
  url: ({ visitID }) => path`/visits/${visitID}/create_terms_agreement`,
});

export const visitRequestRoutes = {
  createVisit: route<NewVisit, WrappedVisitAnswer, VisitPayload>({
    required: [
      'vaultAccessToken',
      'vaultID',
      'provider',
      'patient',
      'practiceID',
      'healthDocument.document_id',
      'aasmState',
    ],
    method: 'POST',
    url: '/visits.json',
    // Waits for the vault uploads, so a failed upload rejects here before there is a body to send.
    // Without attachments nothing is uploaded. The time, day, duration and external appointment go
    // out only when `time` is given; an `estimatedDuration` without a time is dropped.
    data: async (args, { api }) => ({
      health_doc: { document_id: args.healthDocument.document_id },
      practice_id: args.practiceID,
      preferred_physician_id: args.provider?.id,
      prefers_first_available: args.prefersFirstAvailable ?? false,
      patient_id: args.patient?.id,
      attachments: args.attachments && (await uploadAttachmentsToVault(api, args, args.attachments)),
      visit_type_id: args.visitTypeID,
      insurance: args.insurance,
      aasm_state: args.aasmState,
      ...(args.time ? { ...timeFields(args), athena_appointment_to_schedule: externalAppointmentOf(args) } : {}),
    }),
    // Unlike `scheduleVisit`, this returns the translated visit without looking up its type and
    // provider.
    mutator: (answer) => translateGetVisitResponse(answer.visit),
  }),

  scheduleVisit: route<Appointment, WrappedVisitAnswer, VisitPayload>({
    // `visitID` switches the requirements, the method and the URL together. With one, a PUT
    // changes that appointment; without one, a POST makes a new one, which also needs the practice
    // and the document's ID. The three conditions must stay in step.
    required: ({ visitID }) =>
      visitID ? [...APPOINTMENT_NEEDS] : [...APPOINTMENT_NEEDS, 'practiceID', 'health_record.document_id'],
    method: ({ visitID }) => (visitID ? 'PUT' : 'POST'),
    url: ({ visitID }) =>
      visitID ? path`/scheduling/appointments/${visitID}` : path`/scheduling/make_appointment.json`,
    // For a change, `practiceID` and `health_record` may be absent; `health_record` then goes out
    // as an object whose `data` is undefined.
    data: (args) => ({
      practice_id: args.practiceID,
      patient_id: args.patient?.id,
      provider_id: args.provider?.id,
      time: toServerTime(args.time),
      date: toServerDay(args.date),
      health_record: { data: args.health_record },
      duration_unit: args.duration_unit,
      duration_quantity: args.duration_quantity,
      visit_type_id: args.visitTypeID,
    }),
    mutator: (answer, call) => withVisitTypeData(translateGetVisitResponse(answer.visit), call),
  }),

  updateVisitScheduledAt: route<NewTime>({
    required: ['visitID', 'time', 'estimatedDuration'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/update_unscheduled_visit_scheduled_at`,
    // The visit's ID goes into the body as well as the URL.
    data: (args) => ({ id: args.visitID, ...timeFields(args) }),
  }),

  updateVisitScheduledDate: route<NewTime & Partial<IDs<'athenaAppointmentID'>>>({
    required: ['visitID', 'time', 'estimatedDuration'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/update_scheduled_visit_date`,
    // Sends the external appointment's ID as given, without the provider check that `createVisit`
    // makes.
    data: (args) => ({ id: args.visitID, ...timeFields(args), external_appointment_id: args.athenaAppointmentID }),
  }),

  createVisitTermsAgreement,

  confirmScheduleVisit: route<IDs<'visitID'>>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/confirm_scheduled_visit`,
    // Runs after the confirmation has succeeded and waits for the agreement. If that second
    // request fails, this step rejects although the visit is already confirmed. The caller gets
    // the answer to the confirmation, not to the agreement.
    success: async (answer, call) => {
      await call.call(createVisitTermsAgreement, { visitID: call.args.visitID });
      return answer;
    },
  }),

  transferVisit: route<IDs<'visitID'>, { dependent?: UserRecord }>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/transfer_to_new_dependent`,
  }),
};
