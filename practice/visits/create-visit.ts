import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { obfuscate, randomHex } from '../data/tokens';
import type { User } from '../data/user';
import { BOOKED_STATES, DRAFT_STATES, FINISHED_STATES, type Visit, type VisitState } from '../data/visit';
import { DAY, MINUTE } from '../data/zoned-dates';
import { minutesWith } from '../providers/schedule';

export interface VisitParties {
  practice: Practice;
  patient: User;
  provider: User;
}

/** A visit that isn't filed yet, so that it can be checked first. */
export function draftVisit(
  { data }: Platform,
  { practice, patient, provider }: VisitParties,
  fields: Partial<Visit>,
): Visit {
  const id = data.nextID();
  return {
    id,
    obfuscated_id: obfuscate(id),
    state: 'unsubmitted',
    from_state: null,
    kind: 'standard',
    practice_id: practice.id,
    patient_id: patient.id,
    preferred_physician_id: provider.id,
    prefers_first_available: false,
    visit_type_id: null,
    vault_id: patient.vault_vault_id,
    health_doc_id: randomHex(24),
    attachments: [],
    scheduled_at: null,
    estimated_duration_in_minutes: minutesWith(provider, practice),
    needs_patient_confirmation: false,
    terms_agreed_at: null,
    created_at: new Date().toISOString(),
    submitted_at: null,
    started_at: null,
    completed_at: null,
    canceled_by: null,
    platforms: [],
    extras: {},
    ...fields,
  };
}

/** The times that a visit would have gathered on its way to the state. */
function timesFor(state: VisitState, at: number): Partial<Visit> {
  const minutesBefore = (minutes: number) => new Date(at - minutes * MINUTE).toISOString();
  if (DRAFT_STATES.includes(state)) return {};
  if (BOOKED_STATES.includes(state))
    return { scheduled_at: new Date(state === 'scheduled' ? at + DAY : at).toISOString() };
  if (FINISHED_STATES.includes(state)) {
    const started_at = state === 'canceled' ? null : minutesBefore(12);
    return {
      created_at: minutesBefore(25),
      submitted_at: minutesBefore(20),
      started_at,
      completed_at: minutesBefore(0),
    };
  }
  return { submitted_at: minutesBefore(0), started_at: state === 'active' ? minutesBefore(0) : null };
}

export interface Stage extends Partial<Visit> {
  state: VisitState;
  reason?: string;
  /** When the visit reached its state, in milliseconds since the epoch. */
  at?: number;
}

/** Files a visit as if it had been walked to its state, for seeds and tests. */
export function stageVisit(platform: Platform, parties: VisitParties, stage: Stage): Visit {
  const { reason = 'Sore throat', at = Date.now(), ...fields } = stage;
  const visit = platform.data.visits.add(draftVisit(platform, parties, { ...timesFor(stage.state, at), ...fields }));
  for (const area of platform.areas) area.visitStaged?.(visit, reason, platform);
  return visit;
}
