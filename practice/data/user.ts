export type Role = 'patient' | 'physician' | 'scheduler' | 'advocate' | 'admin' | 'analyzer' | 'sales' | 'attendee';

export interface Address {
  id: number;
  line1: string;
  line2: string | null;
  city: string;
  state: string;
  zip: string;
  country_iso: string;
  latitude: number | null;
  longitude: number | null;
  addressable_id: number;
  addressable_type: 'User' | 'Practice';
}

/** What a person may change about themselves. */
export interface PersonalDetails {
  prefix: string;
  first_name: string;
  middle_name: string;
  last_name: string;
  suffix: string;
  gender: string | null;
  /** YYYY-MM-DD */
  dob: string | null;
  phone_cell: string | null;
  phone_home: string | null;
  phone_work: string | null;
  specialty: string | null;
  timezone: string | null;
  timezone_override: string | null;
  relationship: string | null;
}

export interface User extends PersonalDetails {
  id: number;
  obfuscated_id: string;
  role: Role;
  /** A dependent has the guarantor's. */
  email: string;
  /** Null for those who can't sign in: dependents and invited people. */
  password: string | null;
  failed_sign_ins: number;
  /** The guarantor of a dependent. */
  creator_user_id: number | null;
  primary_practice_id: number;
  target_practice_id: number | null;
  practice_ids: number[];
  address_id: number | null;
  /** Set by the welcome call alone. */
  profile_valid_at: string | null;
  /** By the practice's staff, for a patient who has not chosen a password since. */
  is_entered_by_staff: boolean;
  terms_agreements: string[];
  tags: string[];
  preferences: Record<string, unknown>;
  avatar_id: string | null;
  /** Set while somebody of the staff is on call. */
  available_last_confirmed_at: string | null;
  created_at: string;
  /** The name of the person's push channel, which nobody can guess. */
  notification_channel: string;
  vault_user_id: string;
  vault_vault_id: string;
  vault_health_doc_id: string;
  vault_access_token: string;
  vault_access_key: string;
  vault_secret_key: string;
  /** Fields that other areas add to the user's full record as they stand, such as `card` or `pharmacy`. */
  extras: Record<string, unknown>;
}

export function fullName(user: User): string {
  return `${user.first_name} ${user.last_name}`.trim();
}

export function isProvider(user: User): boolean {
  return user.role === 'physician';
}

export function isStaff(user: User): boolean {
  return user.role !== 'patient' && user.role !== 'attendee';
}
