import type { ID } from './id';
import type { PharmacyRecord } from './pharmacy';

export interface PrescriptionRecord {
  id: ID;
  /** "saved" or "submitted" once translated. */
  status?: string | null;
  /** A supply rather than a medication. */
  is_dme?: boolean;
  drug_name?: string | null;
  strength?: string | null;
  /** What the drug database knows this strength by. Not every server tells it. */
  lexi_gen_product_id?: ID | null;
  quantity?: number | string | null;
  /** The unit's name with "(s)" behind it. */
  dispense_unit?: string | null;
  days_supply?: number | string | null;
  refills?: number | string | null;
  no_substitutions?: boolean | string | null;
  /** For the patient. */
  instructions?: string | null;
  pharmacy_notes?: string | null;
  /** The kind of a supply, under either name. */
  dme_type?: string | null;
  free_text_type?: string | null;
  date_prescribed?: string | null;
  pharmacy?: PharmacyRecord | null;
  pharmacy_id?: ID | null;
}

/** What the visit's health document keeps of a prescription, since the server has no place for it. */
export interface PrescriptionEntry {
  id: number;
  medication_name?: string | null;
  frequency?: string | null;
  dose?: number | null;
  free_text_type?: string | null;
}
