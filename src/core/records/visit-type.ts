import type { ID } from './id';
import type { IntakeForm } from './question';
import type { TraitableRecord } from './traitable';

/** What a visit type sets, and a provider's membership may override. */
export interface VisitTypeSettings {
  billing_default_price_cents?: number | null;
  insurance_manual_price_cents?: number | null;
  /** "never", "as-required" or "required". */
  billing_require_credit_card?: string | null;
  /** What the provider chooses from when a visit is not charged. */
  billing_reasons_for_no_charge?: string[] | null;
  phi_require_health_record?: string[] | null;
  eprescribe_enabled?: boolean | null;
  force_first_available?: boolean | null;
  forbid_patient_cancelations?: boolean | null;
  hide_copay_amount?: boolean | null;
  reassign_provider_enabled?: boolean | null;
  scheduled_visits_cancelable_for_patients?: boolean | null;
  sip_enabled?: boolean | null;
  timing_reschedule_prompt_interval_seconds?: number | null;
}

export interface VisitTypeRecord extends VisitTypeSettings {
  id: ID;
  name?: string;
  description?: string | null;
  /** "published" for those on offer. */
  status?: string;
  practice_id?: ID;
  has_available_providers?: boolean;
  first_available_provider?: ID | null;
  active_intake_form?: IntakeForm | null;
  preferences?: TraitableRecord[];
  verbiages?: TraitableRecord[];
}

export interface VisitTypeMembershipRecord extends VisitTypeSettings {
  id: ID;
  visit_type_id?: ID;
  /** The provider. */
  user_id?: ID;
  status?: string;
  unschedulable_for_patients?: boolean;
}
