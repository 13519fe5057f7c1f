import type { ID } from './id';

/** The `insurance` section of a patient's health document. */
export interface InsuranceData {
  no_insurance?: boolean;
  trading_partner_id?: ID | null;
  trading_partner_handle?: string | null;
  trading_partner_name?: string | null;
  trading_partner_label?: string | null;
  relationship_to_patient?: string;
  policy_holder_first_name?: string;
  policy_holder_last_name?: string;
  policy_holder_dob?: string;
  policy_number?: string;
  policy_type?: string;
  group_number?: string;
  provider_phone?: string;
  /** When another insurer or number was saved, in milliseconds; nothing once that is confirmed. */
  unverified_since?: number | null;
  patient_id?: ID;
  patient_practice_id?: ID;
  patient_first_name?: string;
  patient_last_name?: string;
  patient_dob?: string;
  patient_gender?: string;
  gender?: string;

  /** The section as it was before its migration. */
  old_insurance?: InsuranceData;
  last_migrated_at?: number;
  needs_patient_review?: boolean;

  /** The older layout, which migration reads and removes. */
  policy_holder_name?: string;
  patient?: string;
  policy_holder?: unknown;
  provider?: unknown;
}
