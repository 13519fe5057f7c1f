import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Maybe, Texts } from './arguments';

interface NewQuickVisit {
  /**
   * Supplies both the initiating user and the preferred physician, and its primary practice
   * becomes the practice of the visit.
   */
  provider: Maybe<Pick<UserRecord, 'id' | 'primary_practice_id'>>;
  /** Someone without an id is new to the practice, and is sent whole. */
  patient: Maybe<Partial<UserRecord>>;
}

export interface CreatedQuickVisit extends Partial<VisitRecord> {
  /**
   * Required on top of the visit's own optional fields, so a caller can rely on these two in the
   * type without a check.
   */
  visit_id: ID;
  physician_id: ID;
}

/** What a guest may know of a quick visit before joining it. */
export interface QuickVisitInitial extends VisitRecord {
  /** The name of the visit's push channel. */
  channel?: string;
  physician_name?: string;
  physician_avatar_url?: Maybe<string>;
  practice_handle?: Maybe<string>;
}

/**
 * The id goes into the URL and the fields into the body. Each field is optional, since a guest may
 * fill in only some.
 */
interface Guest extends Texts<'obfuscatedID'> {
  fieldData: Partial<Texts<'firstName' | 'lastName' | 'email' | 'mobilePhone'>>;
}

export const quickVisitRoutes = {
  createQuickVisit: route<NewQuickVisit, { visit?: CreatedQuickVisit }, CreatedQuickVisit>({
    required: ['provider', 'patient'],
    method: 'POST',
    url: '/visits.json',
    // The patient lands in exactly one of the two lists. One with id 9 gives `existing: [9]` and
    // no other details, and one with only an email gives `new: [{ email }]`.
    data: ({ provider, patient }) => ({
      aasm_state: 'submitted',
      kind: 'quick',
      attendees: patient?.id ? { existing: [patient.id], new: [] } : { existing: [], new: [patient] },
      initiating_user_id: provider?.id,
      preferred_physician_id: provider?.id,
      practice_id: provider?.primary_practice_id,
    }),
    mutator: (answer) => answer.visit,
  }),

  getQuickVisitInitial: route<IDs<'visitID'>, { data?: QuickVisitInitial }, QuickVisitInitial>({
    required: ['visitID'],
    url: ({ visitID }) => path`/visits/${visitID}/get_quick_initial`,
    mutator: (answer) => answer.data,
  }),

  joinQuickVisit: route<Guest, { user_data?: { token?: string; channel?: string } }>({
    required: ['obfuscatedID', 'fieldData'],
    method: 'POST',
    url: ({ obfuscatedID }) => path`/visits/${obfuscatedID}/join_quick_visit`,
    // Empty name parts are filtered out before joining, so a guest with only the last name Lee
    // becomes `Lee`, without a leading space. The two acceptance flags are constants and don't
    // come from `fieldData`.
    data: ({ fieldData: { firstName, lastName, email, mobilePhone } }) => ({
      acceptedOmbrixTerms: true,
      acceptedPracticeTerms: true,
      email,
      fullName: [firstName, lastName].filter(Boolean).join(' '),
      phone: mobilePhone,
    }),
  }),

  completeQuickVisit: route<IDs<'visitID'>, { state?: string }>({
    required: ['visitID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/complete_quick_visit`,
  }),

  getAttendeeInfo: route<IDs<'visitID' | 'attendeeID'>, UserRecord>({
    required: ['visitID', 'attendeeID'],
    url: ({ visitID }) => path`/visits/${visitID}/attendee_for_visit`,
    // The attendee's id is named `user_id` here, but `attendee_id` when permitting or denying.
    data: ({ attendeeID }) => ({ user_id: attendeeID }),
  }),

  permitAttendee: route<IDs<'visitID' | 'attendeeID'>>({
    required: ['visitID', 'attendeeID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/permit_attendee`,
    data: ({ attendeeID }) => ({ attendee_id: attendeeID }),
  }),

  denyAttendee: route<IDs<'visitID' | 'attendeeID'>>({
    required: ['visitID', 'attendeeID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/deny_attendee`,
    data: ({ attendeeID }) => ({ attendee_id: attendeeID }),
  }),
};
