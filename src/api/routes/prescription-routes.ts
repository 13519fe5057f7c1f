/*
 * Lists, creates, saves, deletes and sends the prescriptions of a visit. Most routes share the URL
 * builder and the list of required ids, and add an action to the path where they need one.
 * Creating and saving both start from orderFields, but creating sends a chosen set of fields and
 * saving sends the whole draft. The listing, deleting and sending routes pass their answers
 * through the same translator.
 */
import type { ID } from '#/core/records/id';
import { route } from '../route';
import { path } from '../route-url';
import {
  type PrescriptionsAnswer,
  type PrescriptionsPayload,
  translatePrescriptionResponse,
} from '../translators/prescriptions';
import type { IDs } from './arguments';
import { dispensingFields, drugIdentifiers, type PrescriptionDraft } from './prescription-draft';

type PatientVisit = IDs<'practiceID' | 'patientID' | 'visitID'>;
type Prescribing = PatientVisit & { prescription: PrescriptionDraft };

/**
 * Readonly because of `as const`, which keeps the literal names for the type check; the routes
 * spread it into lists of their own, so adding a name for one doesn't change the others.
 */
const PATIENT_VISIT = ['practiceID', 'patientID', 'visitID'] as const;

/**
 * Returns the function that builds the URL, so it is called once while the routes are defined.
 * With ids 1, 2 and 3 and the action `send_prescriptions` the result is
 * `/practices/1/patients/2/visits/3/prescriptions/send_prescriptions`.
 */
function prescriptionsURL(action?: string) {
  return ({ practiceID, patientID, visitID }: PatientVisit) =>
    action
      ? path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions/${action}`
      : path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions`;
}

/**
 * The substitution flag is turned round and sent as text: `substitutionAllowed: true` becomes
 * `'false'`, and an absent or null flag becomes `'true'`, which forbids substitution.
 */
function orderFields(prescription: PrescriptionDraft) {
  return {
    ...dispensingFields(prescription),
    no_substitutions: String(!prescription.substitutionAllowed),
    not_controlled: true,
  };
}

export const prescriptionRoutes = {
  getPrescriptionsByVisitID: route<PatientVisit, PrescriptionsAnswer, PrescriptionsPayload>({
    required: [...PATIENT_VISIT],
    url: prescriptionsURL(),
    mutator: translatePrescriptionResponse,
  }),

  createPrescription: route<Prescribing, { entered_dosespot_prescription_ids?: ID[] }>({
    required: [...PATIENT_VISIT, 'prescription'],
    method: 'POST',
    url: prescriptionsURL(),
    // Draft fields that aren't named here don't reach the server; a `quantity` of 9, for instance,
    // is left out. A `duration` of 0 or an empty one becomes undefined, so no `days_supply` is
    // sent for it.
    data: ({ prescription }) => {
      const medication = {
        ...orderFields(prescription),
        ...drugIdentifiers(prescription),
        display_name: prescription.medicationName,
        free_text_type: prescription.medicationType,
        days_supply: prescription.duration || undefined,
        pharmacy_id: prescription.pharmacyID,
      };
      // The endpoint takes a list of wrapped medications, though this route creates one at a time.
      return { prescriptions: [{ medication }] };
    },
  }),

  savePrescription: route<Prescribing>({
    required: [...PATIENT_VISIT, 'prescription'],
    method: 'POST',
    url: prescriptionsURL('save_prescription'),
    // The order of the spreads matters: the draft comes first, so the derived fields replace any
    // of the same name. The form's own names, such as `medicationName`, are sent beside the
    // server's.
    data: ({ prescription }) => ({
      prescription: {
        ...prescription,
        ...orderFields(prescription),
        name: prescription.medicationName,
        freeTextType: prescription.medicationType,
      },
    }),
  }),

  deletePrescription: route<PatientVisit & IDs<'prescriptionID'>, PrescriptionsAnswer, PrescriptionsPayload>({
    required: [...PATIENT_VISIT, 'prescriptionID'],
    method: 'POST',
    url: prescriptionsURL('delete_prescription'),
    data: ({ prescriptionID }) => ({ prescription_id: prescriptionID }),
    mutator: translatePrescriptionResponse,
  }),

  sendPrescription: route<PatientVisit & { prescriptionIDs: readonly ID[] }, PrescriptionsAnswer, PrescriptionsPayload>(
    {
      required: [...PATIENT_VISIT, 'prescriptionIDs'],
      method: 'POST',
      url: prescriptionsURL('send_prescriptions'),
      data: ({ prescriptionIDs }) => ({ dosespot_prescription_ids: prescriptionIDs }),
      mutator: translatePrescriptionResponse,
    },
  ),

  visitOrderPrescriptions: route<IDs<'visitID'> & { prescriptions: readonly unknown[] }>({
    required: ['visitID', 'prescriptions'],
    url: ({ visitID }) => path`/visits/${visitID}/prescriptions`,
    data: ({ prescriptions }) => ({ prescriptions }),
  }),
};
