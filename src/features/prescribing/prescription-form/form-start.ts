import type { Medication } from '#/api/routes/medication-routes';
import type { HealthDocument } from '#/core/records/health-record';
import type { ID } from '#/core/records/id';
import type { PrescriptionEntry, PrescriptionRecord } from '#/core/records/prescription';
import { listOf } from '#/core/utils/lists';
import { noe } from '#/core/utils/records';
import { toText } from '#/core/utils/text';
import { computeDispense, findDirection, findUnitID, readAmount } from '../dosing';

type Text = string | null;

/** The form's values by field, which are the names that the requests take them by. */
export interface PrescriptionValues {
  medicationName: Text;
  strength: Text;
  frequency: Text;
  dose: Text;
  duration: Text;
  dispense: Text;
  dispenseUnitID: number | null;
  refills: Text;
  substitutionAllowed: boolean;
  directionsToPatient: Text;
  directionsToPharmacy: Text;
  /** Of a supply. */
  medicationType: Text;
}

const textOrNull = (value: unknown): Text => toText(value) || null;
/** One that is not on the list, such as "BID", counts as not chosen: no amount follows from it. */
const listedFrequency = (frequency: unknown): Text => findDirection(frequency)?.label ?? null;

export const EMPTY_FORM: PrescriptionValues = {
  medicationName: null,
  strength: null,
  frequency: null,
  dose: null,
  duration: null,
  dispense: null,
  dispenseUnitID: null,
  refills: '0',
  substitutionAllowed: true,
  directionsToPatient: null,
  directionsToPharmacy: null,
  medicationType: null,
};

/** What the visit's document keeps of a prescription. */
export function findEntry(document: HealthDocument | undefined, id: ID): PrescriptionEntry | undefined {
  return listOf(document?.prescriptions).find((entry) => entry?.id === Number(id));
}

/** Whether the two name one drug, though the record may name its strength too. */
function isNameCurrent({ drug_name, strength }: PrescriptionRecord, { medication_name }: PrescriptionEntry): boolean {
  const normalize = (name: string) => name.toLowerCase().split(/\s+/).filter(Boolean).join(' ');
  const name = normalize(drug_name ?? '');
  const bareName = normalize(name.replace(normalize(strength ?? ''), ''));
  return !name || [name, bareName].includes(normalize(medication_name ?? ''));
}

/** Whether the saved amount follows from the dose, where it has to. */
function isDosingCurrent({ quantity, days_supply }: PrescriptionRecord, { frequency, dose }: PrescriptionEntry) {
  if (findDirection(frequency)?.needs_dispense_input || noe(days_supply)) return true;
  const amount = computeDispense({ frequency, dose, duration: days_supply });
  return amount === undefined || amount === readAmount(quantity);
}

/**
 * Exactly what was saved. An entry whose last write failed is behind the record, which then holds. Without a current
 * entry, frequency and dose stay unknown.
 */
export function readPrescription(record: PrescriptionRecord, entry?: PrescriptionEntry): PrescriptionValues {
  const dosing = entry && isDosingCurrent(record, entry) ? entry : undefined;
  return {
    medicationName: textOrNull(entry && isNameCurrent(record, entry) ? entry.medication_name : record.drug_name),
    strength: textOrNull(record.strength),
    frequency: listedFrequency(dosing?.frequency),
    dose: textOrNull(dosing?.dose),
    duration: textOrNull(record.days_supply),
    dispense: textOrNull(record.quantity),
    dispenseUnitID: findUnitID(record.dispense_unit) ?? null,
    refills: textOrNull(record.refills),
    substitutionAllowed: String(record.no_substitutions) !== 'true',
    directionsToPatient: textOrNull(record.instructions),
    directionsToPharmacy: textOrNull(record.pharmacy_notes),
    medicationType: textOrNull(record.dme_type ?? record.free_text_type ?? entry?.free_text_type),
  };
}

/** A favourite fills the whole form; a search result has little more than its name. */
export function readMedication(medication: Medication): PrescriptionValues {
  return {
    medicationName: medication.name,
    strength: textOrNull(medication.strength),
    frequency: listedFrequency(medication.frequency),
    dose: textOrNull(medication.dose),
    duration: textOrNull(medication.days_supply),
    dispense: textOrNull(medication.dispense),
    dispenseUnitID: Number(medication.dispense_unit_id) || null,
    refills: textOrNull(medication.refills) ?? EMPTY_FORM.refills,
    substitutionAllowed: medication.substitutions ?? true,
    directionsToPatient: textOrNull(medication.instructions),
    directionsToPharmacy: textOrNull(medication.pharmacy_notes),
    medicationType: textOrNull(medication.dme_type),
  };
}
