import type { AttachmentRecord } from './attachment';
import type { CopayRecord } from './copay';
import type { ID } from './id';
import type { AnswerRecord } from './question';
import type { UserRecord } from './user';

export interface VisitPricing {
  success?: boolean;
  /** In currency units. */
  total?: number | string | null;
  invoice?: {
    copay?: number | string | null;
    coinsurance?: number | string | null;
    fixed_price?: number | string | null;
    out_of_pocket?: number | string | null;
  } | null;
  deductible?: { remaining?: number | string | null } | null;
  out_of_pocket?: { remaining?: number | string | null } | null;
}

export interface QuickVisitAttendees {
  waiting_to_join?: UserRecord[];
  new?: UserRecord[];
  existing?: UserRecord[];
  permitted?: ID[];
}

export interface VisitRecord {
  id: ID;
  /** The visit's public handle; the store finds a visit by it too. */
  obfuscated_id?: string;
  /** Read it through the visit predicates. */
  state?: string;
  /** The state before the last step. */
  from_state?: string | null;
  /** What the participants joined with, as the server reports it. */
  platforms?: unknown;
  /** "quick" for a quick visit. */
  kind?: string | null;
  patient_id?: ID | null;
  /** To whom this phone has given the half-done request, or has tried to, and until when that may yet turn out. */
  tried_patients?: { id: ID; until: number; isAnswered?: boolean }[];
  /** The provider. */
  preferred_physician_id?: ID | null;
  /** The patient has asked for whoever on call is free first. */
  prefers_first_available?: boolean | null;
  practice_id?: ID | null;
  visit_type_id?: ID | null;
  scheduled_at?: string | null;
  created_at?: string;
  updated_at?: string;
  submitted_at?: string | null;
  started_at?: string | null;
  completed_at?: string | null;
  /** When the chart was signed. */
  signed_at?: string | null;
  canceled_by?: ID | null;
  needs_patient_confirmation?: boolean;
  canceled_at?: string | null;
  has_been_paid?: boolean;
  patient_data?: Partial<UserRecord> | null;
  pricing?: VisitPricing | null;
  /** What a paid visit was charged. */
  copay?: CopayRecord | null;
  reason_for_no_charge?: string | null;
  health_doc_id?: string | null;
  vault_health_doc_id?: string | null;
  vault_id?: string | null;
  vault_vault_id?: string | null;
  attachments?: AttachmentRecord[];
  /** The patient's answers to the practice's survey. */
  visit_survey?: AnswerRecord[] | null;
  chat_session_id?: ID | null;
  video_solution?: string | null;
  dynamic_data?: { attendees?: QuickVisitAttendees } | null;
}

/** A visit as the selectors take it: a record, or what a page has gathered for a visit that doesn't exist yet. */
export interface VisitDraft extends Partial<VisitRecord> {
  patientID?: ID | null;
  providerID?: ID | null;
  practiceID?: ID | null;
  visitTypeID?: ID | null;
}

/** A visit, its id or its obfuscated id. */
export type VisitOrID = VisitDraft | ID | null | undefined;
