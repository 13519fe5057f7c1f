/*
 * Sorts prescriptions into saved and submitted ones by the server's status and gathers their
 * pharmacies. The tests on status run on the server's records, and only then do copies get the
 * store's own status, so that order must stay.
 */
import type { ID } from '#/core/records/id';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { gather, gatherFrom, type OneOrMany } from './entries';
import { assertTranslatable } from './payload';
import { collectPharmacies, type PharmaciesAnswer, type PharmaciesPayload } from './pharmacies';

export interface PrescriptionsAnswer extends PharmaciesAnswer {
  prescriptions?: OneOrMany<PrescriptionRecord>;
}

/** `pharmacies` belongs under the store's `data`, `visit` under its `session`. */
export interface PrescriptionsPayload extends PharmaciesPayload {
  visit: {
    prescription: {
      savedPrescription: PrescriptionRecord[];
      submittedPrescription: PrescriptionRecord[];
      savedPrescriptionIDs: ID[];
    };
  };
}

function isSaved({ status, is_dme }: PrescriptionRecord): boolean {
  // Without a status only an is_dme entry counts as saved; any other is in neither group.
  return status === 'Entered' || status === 'Edited' || (status == null && Boolean(is_dme));
}

function isSubmitted({ status }: PrescriptionRecord): boolean {
  return status === 'eRxSent' || status === 'Sending';
}

export function translatePrescriptionResponse(answer: PrescriptionsAnswer | null | undefined): PrescriptionsPayload {
  assertTranslatable(answer);
  // The full list also goes to collectPharmacies, so a prescription with status 'Error' appears in
  // neither group but still yields its pharmacy.
  const prescriptions = gather(answer.prescriptions);
  const saved = prescriptions.filter(isSaved).map((entry) => ({ ...entry, status: 'saved' }));
  const submitted = prescriptions.filter(isSubmitted).map((entry) => ({ ...entry, status: 'submitted' }));

  return {
    pharmacies: collectPharmacies(prescriptions, answer),
    visit: {
      prescription: {
        savedPrescription: saved,
        submittedPrescription: submitted,
        savedPrescriptionIDs: gatherFrom(saved, ({ id }) => id),
      },
    },
  };
}
