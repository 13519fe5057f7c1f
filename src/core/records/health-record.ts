import type { ID } from './id';
import type { InsuranceData } from './insurance';
import type { PrescriptionEntry } from './prescription';
import type { AnswerRecord } from './question';

/** A decoded vault document, section by section. */
export interface HealthDocument {
  reason?: AnswerRecord | AnswerRecord[];
  description?: AnswerRecord | AnswerRecord[];
  chart?: unknown;
  notes?: unknown;
  phh?: Record<string, unknown>;
  /** The health history as a provider acknowledged it last, with when and by whom. */
  confirmed_phh?: Record<string, unknown>;
  confirmed_at?: string;
  confirmed_by_physician_id?: ID | null;
  insurance?: InsuranceData;
  prescriptions?: PrescriptionEntry[];
  meta?: Record<string, unknown>;
}

/** What an error message is made from. */
export interface WriteRefusal {
  message: string;
  error_codes?: string[];
}

/** A vault document or file as the store keeps it. */
export interface HealthRecord {
  /** When the document was last loaded or written; 0 before. */
  ts: number;
  id: string;
  documentID: string;
  vaultID?: string | null;
  /** True, or the load under way, until the document is there. */
  awaitingData: boolean | Promise<unknown>;
  document?: HealthDocument;
  /** The last write has failed or is long without an answer, and changes wait. */
  hasFailedWrite?: boolean;
  /** Why the vault won't take those changes, however often they are sent. */
  writeRefusal?: WriteRefusal | null;
  /** How many texts were written together with what somebody else had made of them meanwhile. */
  joinedTexts?: number;
  fileName?: string;
}

/** What `updatePHI` takes. */
export interface HealthRecordUpdate {
  id?: string | null;
  documentID?: string | null;
  blob_id?: string | null;
  vaultID?: string | null;
  /** Accepted, never stored. */
  vaultAccessToken?: string | null;
  awaitingData?: boolean | Promise<unknown>;
  document?: HealthDocument | null;
  hasFailedWrite?: boolean;
  writeRefusal?: WriteRefusal | null;
  joinedTexts?: number;
  fileName?: string;
  filename?: string;
}
