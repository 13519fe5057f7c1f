import type { ID } from './id';

export interface ChatMessage {
  /** ISO 8601 text, or milliseconds. */
  datetime: string | number;
  message: string;
}

/** One participant's side of a visit's chat. */
export interface ChatRecord {
  user_id: ID;
  document_id?: string | null;
  document?: { messages?: ChatMessage[] } | null;
}
