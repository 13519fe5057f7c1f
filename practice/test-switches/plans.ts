import type { VisitTypeSettings } from '#/core/records/visit-type';
import type { Practice } from '../data/practice';
import type { PersonalDetails, Role } from '../data/user';
import type { Visit, VisitState } from '../data/visit';
import type { RecordContacts } from '../record-match/record-match';
import type { NewVisitType } from '../visit-types/offers';

/** Without further fields: an enrolled patient, named after the key under which the person is asked for. */
export interface PersonPlan extends Partial<PersonalDetails> {
  /** A provider is on call, bookable daily from 8 to 20 and, if the first, the practice's owner. */
  role?: Role;
  email?: string;
  password?: string;
  /** Makes a dependent of the person with that key, who must come earlier. */
  guarantor?: string;
  /** "registered" has only an e-mail address and a password; "invited" has an invitation in the outbox instead of a password. */
  stage?: 'enrolled' | 'registered' | 'invited';
  locked?: boolean;
  onCall?: boolean;
  /** The practice holds a record with these contacts, which the person has yet to confirm by a code. */
  recordMatch?: RecordContacts;
  preferences?: Record<string, unknown>;
  /** Further fields of the user's record, as they stand. */
  extras?: Record<string, unknown>;
}

export interface VisitTypePlan extends NewVisitType {
  /** Keys of people, or what each of them has set otherwise. Without it, every provider offers the type. */
  providers?: string[] | Record<string, VisitTypeSettings>;
}

/** People and the visit type are named by their keys; without one, the first that fits is taken. */
export interface VisitPlan
  extends Partial<
    Pick<Visit, 'scheduled_at' | 'needs_patient_confirmation' | 'prefers_first_available' | 'attachments' | 'extras'>
  > {
  state: VisitState;
  patient?: string;
  provider?: string;
  visitType?: string;
  reason?: string;
}

export interface PracticePlan<Person extends string = string, Type extends string = string, Key extends string = string>
  extends Partial<Pick<Practice, 'handle' | 'name' | 'preferences' | 'verbiages' | 'details'>> {
  /** True unless given. */
  hasAddress?: boolean;
  people?: Record<Person, PersonPlan>;
  /** Without it, the practice offers one, "General Visit". */
  visitTypes?: Record<Type, VisitTypePlan>;
  visits?: Record<Key, VisitPlan>;
}

export interface MadePerson {
  id: number;
  email: string;
  password: string;
  fullName: string;
  /** A live session token; a dependent has the guarantor's. */
  token: string;
  /** The person's push channel. */
  channel: string;
  vaultID: string;
  healthDocumentID: string;
  vaultAccessToken: string;
}

export interface MadePractice<
  Person extends string = string,
  Type extends string = string,
  Key extends string = string,
> {
  id: number;
  handle: string;
  name: string;
  /** The practice's push channel. */
  channel: string;
  people: Record<Person, MadePerson>;
  visitTypes: Record<Type, { id: number; name: string }>;
  visits: Record<Key, Visit>;
}

export interface FaultPlan {
  /** A method, a blank and the end of a path, in which `*` stands for one piece: "PUT /transition/*". */
  route: string;
  /** How many calls it meets; 1 unless given. */
  times?: number;
  /** Milliseconds to wait first. With no `answer` and no `status`, the call then goes through. */
  delay?: number;
  /** "error" (the default): JSON. "html": an error page. "drop": no answer. "cut": half an answer. "empty": no body. */
  answer?: 'error' | 'html' | 'drop' | 'cut' | 'empty';
  status?: number;
  /** The body of an "error" answer. */
  body?: object;
}

export interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, unknown>;
  /** Passwords, tokens and card numbers read "[hidden]", here and in the headers. */
  body: Record<string, unknown>;
  headers: Record<string, unknown>;
  /** Whose session came along. */
  userID: number | null;
  /** Null until it is answered. */
  status: number | null;
}
