import type { ID } from './id';

export interface PharmacyRecord {
  /** Absent on a search result that the server has not filed yet. */
  id?: ID;
  name?: string | null;
  line1?: string | null;
  line2?: string | null;
  city?: string | null;
  state?: string | null;
  zip?: string | null;
  /** Both are NaN when the server sent no coordinates. */
  location?: { lat: number; lng: number };
  /** Its number in the directory, the same in every search. */
  dosespot_pharmacy_id?: ID | null;
  /** Not every answer tells. */
  active?: boolean | null;
  phone?: string | null;
  primary_phone?: string | null;
  fax?: string | null;
  primary_fax?: string | null;
}
