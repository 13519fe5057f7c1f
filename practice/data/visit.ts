const VISIT_STATES = [
  'unsubmitted',
  'unscheduled',
  'scheduled',
  'impending',
  'submitted',
  'confirmed',
  'pending',
  'active',
  'completed',
  'paid',
  'canceled',
] as const;

export type VisitState = (typeof VISIT_STATES)[number];

export const DRAFT_STATES: readonly VisitState[] = ['unsubmitted', 'unscheduled'];
export const BOOKED_STATES: readonly VisitState[] = ['scheduled', 'impending'];
/** The provider has taken the patient from the waiting room. */
export const TAKEN_STATES: readonly VisitState[] = ['confirmed', 'pending', 'active'];
export const FINISHED_STATES: readonly VisitState[] = ['completed', 'paid', 'canceled'];

/** Such a visit is the provider's alone; its patient gets in like any guest. */
export function isOpenQuickVisit({ kind, state }: Pick<Visit, 'kind' | 'state'>): boolean {
  return kind === 'quick' && !FINISHED_STATES.includes(state);
}

export interface Attachment {
  blob_id: string;
  filename: string;
  /** The uploader. */
  user_id?: number;
  created_at?: string;
}

export interface Visit {
  id: number;
  obfuscated_id: string;
  state: VisitState;
  /** The state before the last step. */
  from_state: VisitState | null;
  /** A quick visit is held with whoever follows its link, and doesn't need the patient's account. */
  kind: 'standard' | 'quick';
  practice_id: number;
  patient_id: number;
  preferred_physician_id: number;
  prefers_first_available: boolean;
  visit_type_id: number | null;
  vault_id: string;
  health_doc_id: string;
  attachments: Attachment[];
  scheduled_at: string | null;
  estimated_duration_in_minutes: number;
  needs_patient_confirmation: boolean;
  terms_agreed_at: string | null;
  created_at: string;
  submitted_at: string | null;
  started_at: string | null;
  completed_at: string | null;
  canceled_by: number | null;
  /** The operating systems from which the visit's steps were taken. */
  platforms: string[];
  /** Fields that other areas add to the visit's record as they stand, such as `copay` or `chat_session_id`. */
  extras: Record<string, unknown>;
}
