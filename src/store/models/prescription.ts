import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import type { StoreState } from '../template';
import { mapPayloadToID, mapToArray, recordAt } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { nullable, plain } from '../toolkit/nodes';

/** The session visit's e-prescribing. */
export const prescription = {
  savedPrescription: mapPayloadToID<PrescriptionRecord>(),
  submittedPrescription: mapPayloadToID<PrescriptionRecord>(),
  savedPrescriptionIDs: plain<ID[]>(() => []),
  selectedPrescriptionID: nullable<ID>(),
  /** Why the lists may be out of date: their last load failed. */
  loadFailure: nullable<string>(),
};

export const getPrescription = (state: StoreState) => state.data.session.visit.prescription;

export const getSavedPrescription = createSelector(
  [(state: StoreState) => getPrescription(state).savedPrescription],
  (saved) => mapToArray(saved),
);

export const getSubmittedPrescription = createSelector(
  [(state: StoreState) => getPrescription(state).submittedPrescription],
  (submitted) => mapToArray(submitted),
);

export const getNewestPrescription = createSelector([getSavedPrescription, getSubmittedPrescription], (...lists) =>
  lists
    .flat()
    .sort((first, second) => Number(first.id) - Number(second.id))
    .at(-1),
);

export const getPrescriptionLoadFailure = (state: StoreState) => getPrescription(state).loadFailure;

export const getSelectedPrescriptionID = (state: StoreState) => getPrescription(state).selectedPrescriptionID;

export function getSelectedPrescription(state: StoreState): PrescriptionRecord | undefined {
  const { savedPrescription, submittedPrescription, selectedPrescriptionID: id } = getPrescription(state);
  return recordAt(savedPrescription, id) ?? recordAt(submittedPrescription, id);
}
