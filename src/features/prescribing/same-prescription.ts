import type { PrescriptionDraft } from '#/api/routes/prescription-draft';
import { isSameID } from '#/core/domain/ids';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { toText } from '#/core/utils/text';
import { findUnitID } from './dosing';

const ORDER_FIELDS = [
  'id',
  'drug_name',
  'strength',
  'quantity',
  'dispense_unit',
  'days_supply',
  'refills',
  'no_substitutions',
  'instructions',
  'pharmacy_notes',
] as const;

/** Whether both say the same to the pharmacy. */
export function isSameOrder(first: PrescriptionRecord, second: PrescriptionRecord): boolean {
  return (
    ORDER_FIELDS.every((field) => toText(first[field]) === toText(second[field])) &&
    toText(first.pharmacy?.id) === toText(second.pharmacy?.id)
  );
}

/** An answer may leave out what was not given. */
const isSameNumber = (kept: unknown, typed: unknown) => Number(toText(kept)) === Number(toText(typed));

/** Whether the record can have come of the draft. Texts don't count, since the server may have laid them out anew. */
export function isWrittenFrom(record: Partial<PrescriptionRecord>, draft: PrescriptionDraft): boolean {
  const { lexi_gen_product_id: drugID = null, quantity, refills, days_supply, dispense_unit } = record;
  const isSameMedication =
    drugID === null ? record.strength === draft.strength : isSameID(drugID, draft.lexi_gen_product_id);
  return (
    (draft.is_dme ? record.drug_name === draft.medicationName : isSameMedication) &&
    findUnitID(dispense_unit) === Number(draft.dispenseUnitID) &&
    isSameNumber(quantity, draft.dispense) &&
    isSameNumber(refills, draft.refills) &&
    isSameNumber(days_supply, draft.duration)
  );
}

/** Whether nothing of the draft is left to be saved. */
export function isUpToDate(record: Partial<PrescriptionRecord>, draft: PrescriptionDraft): boolean {
  const { instructions, pharmacy_notes, no_substitutions } = record;
  const isSameText = (kept: unknown, typed: unknown) => toText(kept).trim() === toText(typed).trim();
  return (
    isWrittenFrom(record, draft) &&
    isSameText(instructions, draft.directionsToPatient) &&
    isSameText(pharmacy_notes, draft.directionsToPharmacy) &&
    (toText(no_substitutions) === 'true') !== Boolean(draft.substitutionAllowed)
  );
}

/**
 * Whether a draft of another form repeats an earlier one, whose outcome nobody knew. If that one is among what is shown
 * by now, another dose of the same medication is meant as a second prescription.
 */
export function isRepeated(
  earlier: PrescriptionDraft,
  draft: PrescriptionDraft,
  shown: readonly PrescriptionRecord[],
): boolean {
  const isKnownToBeOther = shown.some((one) => isWrittenFrom(one, earlier) && !isWrittenFrom(one, draft));
  return earlier.medicationName === draft.medicationName && !isKnownToBeOther;
}
