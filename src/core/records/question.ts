import type { ID } from './id';

export type QuestionOption = string | { label?: string; value?: unknown };

/** A question of an intake form, survey, questionnaire or chart template. */
export interface QuestionRecord {
  id?: ID;
  /** The key of the answer. */
  name?: string;
  label?: string;
  /** The field kind, such as "boolean", "string", "text", "rating", "options", "date" or "message". */
  kind?: string | null;
  /** Bit mask of the contexts that show the question; without one it always shows. */
  mask?: number | null;
  /** The preset answer. */
  value?: unknown;
  required?: boolean | string;
  options?: QuestionOption[] | null;
  isReason?: boolean;
  /** How the answer to a "date" question is written. */
  format?: string | null;
}

export interface AnswerRecord {
  name?: string;
  label?: string;
  kind?: string | null;
  response?: unknown;
}

/** A visit's intake answers: one list, or the health document's two sections. */
export type IntakeAnswers =
  | (AnswerRecord | AnswerRecord[])[]
  | {
      reason?: AnswerRecord | AnswerRecord[] | null;
      description?: AnswerRecord | AnswerRecord[] | null;
      /** Whose form has accepted them. None for what was left half-typed, or was read from the document. */
      visitTypeID?: ID;
    };

export interface IntakeForm {
  id?: ID;
  name?: string;
  default?: boolean;
  reasons?: QuestionRecord[];
  descriptions?: QuestionRecord[];
}
