import type { ID } from './id';

export type AttendeeStatus = 'allowed' | 'waiting_for_permission' | 'removed';

export interface VisitAttendeeRecord {
  /** "patient:<visit id>" and "provider:<visit id>" for the two people whose visit it is. */
  id: ID;
  user_id?: ID | null;
  visit_id?: ID;
  status?: AttendeeStatus;
  allowed_at?: string | null;
  user_agent?: string | null;

  muteVideo?: boolean;
  muteAudio?: boolean;
  moderatorMuteVideo?: boolean;
  moderatorMuteAudio?: boolean;
  screenShare?: boolean;
  screenSharePaused?: boolean;
  sipActive?: boolean;
  videoSourceDirection?: string | null;
}
