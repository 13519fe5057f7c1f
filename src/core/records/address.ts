/*
 * Types a postal address in which every field is optional, so readers must handle absence, and
 * null too where the type admits it.
 */
import type { ID } from './id';

export interface AddressRecord {
  id?: ID;
  line1?: string | null;
  line2?: string | null;
  city?: string | null;
  /** The two-letter postal code. */
  state?: string | null;
  zip?: string | null;
  country?: string | null;
  country_iso?: string | null;
  name?: string | null;
  primary?: boolean;
  addressable_id?: ID;
  addressable_type?: string;
  latitude?: number | null;
  longitude?: number | null;
  created_at?: string;
  updated_at?: string;
}
