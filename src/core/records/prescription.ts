import type { ID } from './id';
import type { PharmacyRecord } from './pharmacy';

export interface PrescriptionRecord {
  id: ID;
  /** "saved" or "submitted" once translated. */
  status?: string | null;
  /** A supply rather than a medication. */
  is_dme?: boolean;
  pharmacy?: PharmacyRecord | null;
  pharmacy_id?: ID | null;
}
