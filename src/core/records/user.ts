import type { Dayjs } from 'dayjs';
import type { AddressRecord } from './address';
import type { ChannelRecord } from './channel';
import type { CopayRecord, PatientCopay } from './copay';
import type { ID } from './id';
import type { PharmacyRecord } from './pharmacy';
import type { PracticeRecord } from './practice';
import type { IntegrationSchedulability, Schedulability } from './schedule';
import type { TraitableRecord } from './traitable';

export interface UserRole {
  role: string;
  rolable_id?: ID | null;
  rolable_type?: string | null;
}

export interface PaymentCard {
  id?: ID;
  /** The brand's name, such as "american-express". */
  kind?: string | null;
  brand?: string;
  name?: string | null;
  last4?: string;
  exp_month?: number | string;
  exp_year?: number | string;
}

export interface UserSubscription {
  subscription_plan_id?: ID;
  discounted_visits_remaining?: number | null;
  canceled_at?: string | null;
}

/** A provider's biography. */
export interface UserProfile {
  /** HTML. */
  body?: string | null;
  published?: boolean;
}

/** Answers differ in which fields they carry, and the store merges them, so only the id is certain. */
export interface UserRecord {
  id: ID;
  obfuscated_id?: string;
  role?: string;
  roles?: UserRole[];
  /** A user without one counts as absent for most selectors. */
  email?: string | null;
  unconfirmed_email?: string | null;
  prefix?: string | null;
  first_name?: string | null;
  middle_name?: string | null;
  last_name?: string | null;
  suffix?: string | null;
  full_name?: string | null;
  full_name_with_prefix?: string | null;
  gender?: string | null;
  /** A date from version-2 answers, ISO 8601 text from the others. */
  dob?: string | Dayjs | null;
  phone_cell?: string | null;
  phone_home?: string | null;
  phone_work?: string | null;
  timezone?: string | null;
  /** Set once the user has asked not to be asked about the zone again. */
  timezone_override?: string | null;
  user_type?: string;
  created_at?: string;
  last_visited_at?: string | null;

  has_avatar?: boolean;
  large_url?: string | null;
  medium_url?: string | null;
  thumb_url?: string | null;
  tiny_url?: string | null;

  /** Signed in for one quick visit, without an account. */
  guest?: boolean;
  is_dependent?: boolean;
  /** A dependent's guarantor. */
  creator_user_id?: ID | null;
  creator?: { email?: string | null; full_name?: string | null } | null;
  dependents?: UserRecord[];
  guarantor?: UserRecord | null;
  is_family_accounts?: boolean;

  practice_id?: ID | null;
  primary_practice_id?: ID | null;
  target_practice_id?: ID | null;
  practice_ids?: ID[];
  practices?: PracticeRecord[];
  accessible_practices?: PracticeRecord[];
  /** Texts such as "practice_tos-7". */
  /** The practices that the user may still join. */
  available_practice_ids?: ID[];
  terms_agreements?: string[];

  vault_user_id?: string | null;
  vault_vault_id?: string | null;
  vault_health_doc_id?: string | null;
  vault_access_token?: string | null;
  vault_access_key?: string | null;
  vault_secret_key?: string | null;
  vault_provider?: string;
  secure_authentication_token?: string | null;
  /** The name of the user's push channel. */
  notification_channel?: string | null;
  /** Marks an account that is only for trying the app out. */
  test_mode?: boolean | null;
  current_visit_id?: ID | null;
  impending_visit_id?: ID | null;
  pending_visits_count?: number;
  unsigned_visits_count?: number;

  notification_channels?: ChannelRecord[];
  preferences?: TraitableRecord[];
  verbiages?: TraitableRecord[];
  pharmacy?: PharmacyRecord | null;
  pharmacy_id?: ID | null;
  address?: AddressRecord | null;
  address_id?: ID | null;
  address_ids?: ID[];

  card?: PaymentCard | null;
  preferred_card?: PaymentCard | null;
  processor_mode?: string | null;
  payment_method_enabled?: boolean;
  subscriptions?: UserSubscription[];
  copay?: CopayRecord | PatientCopay[] | null;
  coverage_plan?: unknown;
  insurance_enabled?: boolean;
  insurance_last_validated_at?: string | null;
  insurance_validation_result?: { validated?: boolean; invalid?: boolean } | null;
  eprescribe_enabled?: boolean;
  health_record_enabled_items?: string[];
  required_health_record_sections?: string[];
  requires_chart_confirmation?: boolean;
  needs_chart_confirmation?: boolean;

  specialty?: string | null;
  profile?: UserProfile | null;
  has_reports_role?: boolean;
  has_admin_role?: boolean;
  can_analyze?: boolean;
  is_available?: boolean;
  available_last_confirmed_at?: string | null;
  is_scheduling_available?: boolean;
  schedulability?: Schedulability | null;
  scheduled_visits_cancelable_for_patients?: boolean | null;
  integration_schedulability?: IntegrationSchedulability | null;
  estimated_wait?: number | null;

  has_mfa_data?: boolean;
  pending_integration_id?: ID | null;
  /** Seems to be somewhere that the practice doesn't serve. */
  is_location_blocked?: boolean;
  profile_valid?: boolean;
  profile_valid_at?: string | null;
  ready_for_intake?: boolean;
  missing_profile_requirements?: string[];
  missing_intake_requirements?: string[];
  provider_login_url?: string | null;
  user_providers?: unknown[];
}
