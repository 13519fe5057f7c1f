import { isSameID } from '#/core/domain/ids';
import { isVisitPendingSubmission } from '#/core/domain/visit-states';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { ID } from '#/core/records/id';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { IntakeAnswers } from '#/core/records/question';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { listOf } from '#/core/utils/lists';
import { isFilled } from '#/core/utils/records';
import type { StoreState } from '../template';
import { mapPayloadToKeys, mapToArray } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { nullable } from '../toolkit/nodes';
import { chatSession } from './chat';
import { getPharmacy } from './pharmacies';
import { getCurrentPracticeID, getPractice } from './practices';
import { getNewestPrescription, prescription } from './prescription';
import { getCurrentUser, getGuarantorAndDependents, getMasterUserID, getStoredUser } from './users';
import { video } from './video';
import {
  getCurrentVisit,
  getCurrentVisitProviderID,
  getVisit,
  getVisitExistingAttendee,
  getVisitNewAttendee,
  getVisitPatient,
  getVisitProvider,
  getVisitWaitingAttendee,
} from './visits';

/** The visit being requested, held or charted. */
export const sessionVisit = {
  patientID: nullable<ID>(),
  providerID: nullable<ID>(),
  visitID: nullable<ID>(),
  /** Files attached before the visit exists. Two pictures may share a name, but never a location. */
  attachments: mapPayloadToKeys<AttachmentRecord>([(file) => file.blob_id, (file) => file.uri ?? file.fileName]),
  questions: nullable<IntakeAnswers>(),
  skipPayment: nullable<boolean>(),
  scheduledAt: nullable<string>(),
  visitTypeID: nullable<ID>(),
  prefersFirstAvailable: nullable<boolean>(),
  obfuscatedID: nullable<string>(),
  prescription,
  pharmacy: nullable<PharmacyRecord>(),
  chatSession,
  video,
};

const sessionVisitOf = (state: StoreState) => state.data.session.visit;

export const getCurrentVisitPatientID = (state: StoreState) => sessionVisitOf(state).patientID;
export const getCurrentVisitPrefersFirstAvailable = (state: StoreState) => sessionVisitOf(state).prefersFirstAvailable;
export const isCurrentVisitPaymentSkipped = (state: StoreState) => sessionVisitOf(state).skipPayment;

export const getCurrentVisitPatient = (state: StoreState) =>
  getStoredUser(state, getCurrentVisitPatientID(state)) ?? getVisitPatient(state, getCurrentVisit(state));

/**
 * Whether another phone of the family has given the visit to somebody else than the patient whom this one shows. What may
 * be this phone's own doing doesn't count.
 */
export function isVisitPassedOn(
  state: StoreState,
  visit: VisitRecord | undefined,
  shownID: ID | null | undefined,
): boolean {
  const family = getGuarantorAndDependents(state, getMasterUserID(state));
  if (!visit?.patient_id || isSameID(visit.patient_id, shownID)) return false;
  if (!family.some(({ id }) => isSameID(id, shownID))) return false;
  const tried = isVisitPendingSubmission(visit) && getVisit(state, visit.id)?.tried_patients;
  return !tried || !tried.some(({ id, until }) => isSameID(id, visit.patient_id) && Date.now() < until);
}

/** The visit at hand, once it is known that another phone has passed it on. */
export function getPassedOnVisit(state: StoreState): VisitRecord | undefined {
  const visit = getCurrentVisit(state);
  return isVisitPassedOn(state, visit, getCurrentVisitPatientID(state)) ? visit : undefined;
}

/** Whether the signed-in patient has dependents, and perhaps a second phone in the family. */
export const hasFamily = (state: StoreState) => getGuarantorAndDependents(state, getMasterUserID(state)).length > 1;

/** Whose visit is at hand or asked for, where the signed-in patient has a family. Elsewhere nobody could mistake it. */
export function getFamilyPatient(state: StoreState): UserRecord | undefined {
  const family = getGuarantorAndDependents(state, getMasterUserID(state));
  const patient = getCurrentVisitPatient(state) ?? getCurrentUser(state);
  return hasFamily(state) ? family.find(({ id }) => isSameID(id, patient?.id)) : undefined;
}

export const getCurrentVisitProvider = (state: StoreState) =>
  getStoredUser(state, getCurrentVisitProviderID(state)) ?? getVisitProvider(state, getCurrentVisit(state));

export function getCurrentVisitPracticeID(state: StoreState): ID | null | undefined {
  const visit = getCurrentVisit(state);
  return visit ? visit.practice_id : getCurrentPracticeID(state);
}

export const getCurrentVisitPractice = (state: StoreState) => getPractice(state, getCurrentVisitPracticeID(state));
export const getCurrentVisitSurvey = (state: StoreState) => getCurrentVisitPractice(state)?.visit_survey;

const getPendingAttachments = createSelector([(state: StoreState) => sessionVisitOf(state).attachments], (files) =>
  mapToArray(files, 'blob_id'),
);

export function getCurrentVisitAttachments(state: StoreState): AttachmentRecord[] {
  const visit = getCurrentVisit(state);
  return visit ? listOf(visit.attachments) : getPendingAttachments(state);
}

/** The pharmacy chosen for this visit, which only its prescriptions remember, else the patient's favourite. */
export function getCurrentVisitPharmacy(state: StoreState): PharmacyRecord | undefined {
  const { pharmacy } = sessionVisitOf(state);
  if (isFilled(pharmacy)) return pharmacy;
  const latest = getNewestPrescription(state)?.pharmacy;
  if (latest) return getPharmacy(state, latest.id) ?? latest;
  return getPharmacy(state, getCurrentVisitPatient(state)?.pharmacy_id);
}

export const getCurrentVisitWaitingAttendee = (state: StoreState) =>
  getVisitWaitingAttendee(state, getCurrentVisit(state));

export const getCurrentVisitNewAttendee = (state: StoreState) => getVisitNewAttendee(state, getCurrentVisit(state));

export const getCurrentVisitExistingAttendee = (state: StoreState) =>
  getVisitExistingAttendee(state, getCurrentVisit(state));
