import type { ID, RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitOrID, VisitRecord } from '#/core/records/visit';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { NONE } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { type Collection, getModelID, mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { getCurrentUser, getStoredUser } from './users';
import { getCurrentVisit, getVisit } from './visits';

export const visitAttendees = mapPayloadToID<VisitAttendeeRecord>();

export interface AttendeeWithUser {
  attendee: VisitAttendeeRecord;
  user: UserRecord | undefined;
}

/** The id of the record that stands for a visit's patient among its attendees. */
export const getPatientAttendeeID = ({ id }: VisitRecord) => `patient:${id}`;

const storedAttendees = (state: StoreState) => state.data.visit_attendees;
const storedUsers = (state: StoreState) => state.data.users;

const withUsers = (attendees: VisitAttendeeRecord[], users: Collection<UserRecord>): AttendeeWithUser[] =>
  attendees.map((attendee) => ({ attendee, user: recordAt(users, attendee.user_id) }));

/** The attendees of the current visit. Its patient and provider come first, whether or not the server lists them. */
export const getAllVisitAttendees = createSelector(
  [storedAttendees, getCurrentVisit],
  (stored, visit): VisitAttendeeRecord[] => {
    if (!visit) return NONE;
    const participant = (id: string, userID: ID | null | undefined): VisitAttendeeRecord => ({
      ...recordAt(stored, id),
      id,
      user_id: userID,
      visit_id: visit.id,
      status: 'allowed',
      allowed_at: visit.started_at,
    });
    const patient = participant(getPatientAttendeeID(visit), visit.patient_id);
    const provider = participant(`provider:${visit.id}`, visit.preferred_physician_id);
    const guests = mapToArray(stored).filter(
      ({ id, visit_id }) => visit_id === visit.id && id !== patient.id && id !== provider.id,
    );
    return [patient, provider, ...guests];
  },
);

/** Empty for any visit but the current one. */
export const getVisitAttendees = (state: StoreState, visit: VisitOrID): VisitAttendeeRecord[] =>
  getVisit(state, visit)?.id === getCurrentVisit(state)?.id ? getAllVisitAttendees(state) : NONE;

export function getVisitAttendee(state: StoreState, attendee: RecordOrID) {
  const attendeeID = getModelID(attendee);
  return getAllVisitAttendees(state).find(({ id }) => id === attendeeID);
}

export const getAllowedVisitAttendees = createSelector([getVisitAttendees], (attendees) =>
  attendees.filter(({ status }) => status === 'allowed'),
);

export const getPendingVisitAttendees = createSelector([getAllVisitAttendees], (attendees) =>
  attendees.filter(({ status }) => status === 'waiting_for_permission'),
);

export const getAllowedVisitAttendeesWithUsers = createSelector([getAllowedVisitAttendees, storedUsers], withUsers);
export const getPendingVisitAttendeesWithUsers = createSelector([getPendingVisitAttendees, storedUsers], withUsers);

/** A guarantor who sits in the call for a dependent has the patient's record. */
export function getVisitAttendeeForUser(
  state: StoreState,
  visit: VisitOrID,
  user: RecordOrID,
): VisitAttendeeRecord | undefined {
  const userID = getModelID(user);
  if (!userID) return undefined;
  const attendees = getVisitAttendees(state, visit);
  const own = attendees.filter(({ user_id }) => user_id === userID);
  // Somebody who was removed may have been invited again.
  const record = own.find(({ status }) => status !== 'removed') ?? own[0];
  if (record) return record;
  const [patient] = attendees;
  return getStoredUser(state, patient?.user_id)?.creator_user_id === userID ? patient : undefined;
}

export const getVisitAttendeeForCurrentUser = (state: StoreState, visit: VisitOrID) =>
  getVisitAttendeeForUser(state, visit, getCurrentUser(state));

export const getUserFromVisitAttendee = (state: StoreState, attendee: RecordOrID) =>
  getStoredUser(state, getVisitAttendee(state, attendee)?.user_id);

/** The stored attendee record, of any visit. */
export const getAteendeeMembership = (state: StoreState, id: ID | null | undefined): VisitAttendeeRecord | undefined =>
  recordAt(storedAttendees(state), id);
