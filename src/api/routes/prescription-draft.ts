import type { ID } from '#/core/records/id';
import type { IDs, Maybe, Texts } from './arguments';

type Amount = Maybe<number | string>;

/** What the drug database knows a medication by. */
export type DrugIdentifiers = Partial<IDs<'lexi_gen_product_id' | 'lexi_drug_syn_id' | 'lexi_synonym_type_id'>>;

/** A prescription as its form holds it. */
export interface PrescriptionDraft
  extends DrugIdentifiers,
    Partial<
      Texts<
        'medicationName' | 'medicationType' | 'strength' | 'frequency' | 'directionsToPatient' | 'directionsToPharmacy'
      >
    > {
  id?: Maybe<ID>;
  pharmacyID?: Maybe<ID>;
  dispenseUnitID?: Maybe<ID>;
  dispense?: Amount;
  dose?: Amount;
  quantity?: Amount;
  refills?: Amount;
  /** In days. */
  duration?: Amount;
  substitutionAllowed?: Maybe<boolean>;
  sigRefIndex?: Maybe<number>;
  /** A supply rather than a medication. */
  is_dme?: Maybe<boolean>;
}

/** The fields that every request about a prescription names alike. */
export function dispensingFields(prescription: PrescriptionDraft) {
  return {
    dispense: prescription.dispense,
    dispense_unit_id: prescription.dispenseUnitID?.toString(),
    refills: prescription.refills,
    instructions: prescription.directionsToPatient ?? '',
    pharmacy_notes: prescription.directionsToPharmacy ?? '',
  };
}

export function drugIdentifiers(prescription: PrescriptionDraft): DrugIdentifiers {
  return {
    lexi_gen_product_id: prescription.lexi_gen_product_id ?? null,
    lexi_drug_syn_id: prescription.lexi_drug_syn_id ?? null,
    lexi_synonym_type_id: prescription.lexi_synonym_type_id ?? null,
  };
}
