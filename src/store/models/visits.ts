import { isSameID } from '#/core/domain/ids';
import { hasPatientAsPrimaryRole, isAttendeeUser, isProviderUser } from '#/core/domain/roles';
import {
  isColleaguesVisit,
  isVisitComplete,
  isVisitImpending,
  isVisitOpenToAll,
  isVisitPendingSubmission,
  isVisitQueued,
  isVisitQueuedOrUnderWay,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { ID, RecordOrID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitDraft, VisitOrID, VisitRecord } from '#/core/records/visit';
import { firstOf, lastOf, NONE } from '#/core/utils/lists';
import type { StoreState } from '../template';
import { sortByTime } from '../toolkit/by-time';
import { getModelID, mapPayloadToKeys, recordAt } from '../toolkit/collection';
import { createSelector, memoize } from '../toolkit/create-selector';
import {
  getCurrentUser,
  getGuarantorAndDependents,
  getMasterUser,
  getMasterUserID,
  getStoredUser,
  getUser,
} from './users';

export const visits = mapPayloadToKeys<VisitRecord>([(visit) => visit.id, (visit) => visit.obfuscated_id]);

/** The stored visit of a record, id or obfuscated id; a record that the store doesn't hold comes back as it is. */
export function getVisit(state: StoreState, visit: VisitRecord | ID | null | undefined): VisitRecord | undefined;
export function getVisit(state: StoreState, visit: VisitOrID): VisitDraft | undefined;
export function getVisit(state: StoreState, visit: VisitOrID): VisitDraft | undefined {
  const stored = recordAt(state.data.visits, getModelID(visit, 'obfuscated_id'));
  return stored ?? (visit && typeof visit === 'object' ? visit : undefined);
}

const getAllVisits = createSelector([(state: StoreState) => state.data.visits], (all) =>
  Object.entries(all).flatMap(([key, { data }]) => (data && String(data.id) === key ? [data] : [])),
);

type VisitFilter = (visit: VisitRecord, index: number) => unknown;

const filterVisits = memoize((all: VisitRecord[], filter: VisitFilter) => all.filter(filter));

/** Every stored visit once. A filtered list keeps its identity when the filter is the same function each time. */
export const getVisits = (state: StoreState, filter?: VisitFilter): VisitRecord[] =>
  filter ? filterVisits(getAllVisits(state), filter) : getAllVisits(state);

export const getCurrentVisitID = (state: StoreState) => state.data.session.visit.visitID;
export const getCurrentVisitObfuscatedID = (state: StoreState) => state.data.session.visit.obfuscatedID;

export const getCurrentVisit = (state: StoreState): VisitRecord | undefined =>
  getVisit(state, getCurrentVisitID(state)) ?? getVisit(state, getCurrentVisitObfuscatedID(state));

export const getCurrentVisitProviderID = (state: StoreState) => getCurrentVisit(state)?.preferred_physician_id;

const hasAppointment = (visit: VisitRecord) => visit.scheduled_at && isVisitUpcoming(visit);
const latestAppointmentFirst = memoize((all: VisitRecord[]) => sortByTime(all, 'scheduled_at', 'latest'));

/** In key order, or with `sorted` the latest appointment first. */
export function getScheduledVisits(state: StoreState, sorted = false): VisitRecord[] {
  const scheduled = getVisits(state, hasAppointment);
  return sorted ? latestAppointmentFirst(scheduled) : scheduled;
}

export const getScheduledVisitRequiresPatientConfirmation = (state: StoreState) =>
  getScheduledVisits(state).find((visit) => visit.needs_patient_confirmation);

export const getImpendingVisit = (state: StoreState) => getScheduledVisits(state).find(isVisitImpending);

const latestFirst = memoize((requests: VisitRecord[]) =>
  sortByTime(sortByTime(requests, 'created_at', 'latest'), 'updated_at', 'latest'),
);

/** The half-done request to go on with, in the family or of one patient: the one opened last, else the latest. */
export function getPendingSubmissionVisit(state: StoreState, patientID?: ID): VisitRecord | undefined {
  const openedID = state.data.session.currentlySelectedVisitID;
  const requests = latestFirst(getVisits(state, isVisitPendingSubmission)).filter(
    ({ patient_id }) => patientID === undefined || isSameID(patient_id, patientID),
  );
  return requests.find(({ id }) => isSameID(id, openedID)) ?? firstOf(requests);
}

export const getVisitHistory = (state: StoreState) => getVisits(state, isVisitComplete);
export const getSubmittedVisits = (state: StoreState) => getVisits(state, isVisitQueued);
export const getSubmittedAndActiveVisits = (state: StoreState) => getVisits(state, isVisitQueuedOrUnderWay);

/** The nearer to a talk, the earlier. */
const OPEN_STATES: (string | null | undefined)[] = ['active', 'pending', 'confirmed', 'submitted', 'submit'];
/** A patient who has hung up is through with it, though the server may not have heard so yet. */
const isOpen = (visit: VisitRecord) =>
  visit.kind !== 'quick' && !visit.completed_at && OPEN_STATES.includes(visit.state);

/** The visits for which somebody of the signed-in patient's family waits or is called, and those whose call runs. */
export const getOpenFamilyVisits = createSelector(
  [
    (state: StoreState) => getVisits(state, isOpen),
    (state: StoreState) => getGuarantorAndDependents(state, getMasterUserID(state)),
  ],
  (open, family): VisitRecord[] => {
    if (!hasPatientAsPrimaryRole(family[0])) return NONE;
    const rankOf = ({ state }: VisitRecord) => OPEN_STATES.indexOf(state);
    return open
      .filter(({ patient_id }) => family.some(({ id }) => isSameID(id, patient_id)))
      .sort((a, b) => rankOf(a) - rankOf(b));
  },
);

export const getPatientVisitHistory = createSelector(
  [getVisitHistory, (state: StoreState, user: RecordOrID) => getUser(state, user)?.id],
  (history, patientID): VisitRecord[] => {
    if (patientID === undefined) return NONE;
    const own = history.filter((visit) => visit.patient_id === patientID);
    return sortByTime(own, 'completed_at', 'latest');
  },
);

/** The patients who wait for the signed-in provider, or for anybody on call. */
export const getSubmittedVisitsForCurrentUser = createSelector(
  [getSubmittedVisits, getCurrentUser],
  (submitted, user): VisitRecord[] => {
    if (!isProviderUser(user)) return NONE;
    const isOnCall = Boolean(user?.available_last_confirmed_at);
    return submitted.filter((visit) => !isColleaguesVisit(visit, user?.id) || (isOnCall && isVisitOpenToAll(visit)));
  },
);

export const getNextActiveVisit = createSelector([getSubmittedVisitsForCurrentUser], (submitted) =>
  firstOf(sortByTime(submitted, 'created_at', 'earliest')),
);

/** Whether it was the signed-in user who canceled, here or elsewhere. This device notes a patient's step as "patient". */
export function hasUserCanceledVisit(state: StoreState, visit: VisitOrID): boolean {
  const canceledBy = getVisit(state, visit)?.canceled_by;
  const user = getMasterUser(state);
  return canceledBy === 'patient' ? hasPatientAsPrimaryRole(user) : isSameID(canceledBy, user?.id);
}

export const getPatientFromVisit = (state: StoreState, visit: VisitOrID) =>
  getStoredUser(state, getVisit(state, visit)?.patient_id);

export function getVisitPatient(state: StoreState, visit: VisitOrID): UserRecord | undefined {
  const record = getVisit(state, visit);
  if (record?.kind === 'quick') return lastOf(record.dynamic_data?.attendees?.waiting_to_join);
  return getStoredUser(state, record?.patient_id || record?.patientID);
}

export function getVisitProvider(state: StoreState, visit: VisitOrID): UserRecord | undefined {
  const record = getVisit(state, visit);
  const attendees = record?.dynamic_data?.attendees;
  if (record?.kind === 'quick') return firstOf(attendees?.new) ?? firstOf(attendees?.existing);
  return getStoredUser(state, record?.preferred_physician_id || record?.providerID);
}

const quickVisitAttendees = (state: StoreState, visit: VisitOrID) => getVisit(state, visit)?.dynamic_data?.attendees;

export const getVisitWaitingAttendee = (state: StoreState, visit: VisitOrID) =>
  lastOf(quickVisitAttendees(state, visit)?.waiting_to_join, null);

export const getVisitNewAttendee = (state: StoreState, visit: VisitOrID) =>
  lastOf(quickVisitAttendees(state, visit)?.new, null);

export const getVisitExistingAttendee = (state: StoreState, visit: VisitOrID) =>
  lastOf(quickVisitAttendees(state, visit)?.existing, null);

/** A guest of the current visit: neither its patient nor its provider. */
export function isCurrentUserAnAttendee(state: StoreState): boolean {
  const user = getCurrentUser(state);
  const visit = getCurrentVisit(state);
  if (!user || !visit) return false;
  return isAttendeeUser(user) || (user.id !== visit.preferred_physician_id && user.id !== visit.patient_id);
}
