import type { TextTermKey } from '#/locales/terms';

/** Event keys as the server writes them, each with its caption. */
export type NotificationEvents = readonly (readonly [key: string, caption: TextTermKey])[];

export const PROVIDER_NOTIFICATION_EVENTS: NotificationEvents = [
  ['visit_submitted_by_patient', 'patient_is_in_waiting_room'],
  ['scheduled_visit_ready_to_join', 'patient_is_ready_for_scheduled_visit'],
  ['visit_canceled_by_patient', 'patient_cancels_their_visit'],
  ['new_visit_scheduled_by_patient', 'patient_schedules_visit'],
  ['patient_reschedules_scheduled_visit', 'patient_reschedules_visit'],
  ['scheduled_visit_canceled_by_patient', 'patient_cancels_scheduled_visit'],
];

export const PATIENT_NOTIFICATION_EVENTS: NotificationEvents = [
  ['new_visit_scheduled_by_patient', 'when_they_schedule_visit'],
  ['patient_reschedules_scheduled_visit', 'when_they_reschedule_visit'],
  ['provider_schedules_visit_for_exisiting_patient', 'when_i_schedule_visit'],
  ['provider_reschedules_scheduled_visit', 'when_i_reschedule_visit'],
  ['scheduled_visit_canceled_by_patient', 'when_they_cancel_scheduled_visit'],
  ['scheduled_visit_reminder_a_day_before', 'the_day_before_their_visit'],
  ['scheduled_visit_reminder_on_the_day_of_visit', 'the_day_of_their_visit'],
  ['visit_started_by_physician', 'when_i_am_ready_to_meet'],
  ['visit_requeued_by_physician', 'when_i_requeue_visit'],
  ['visit_completed_by_physician', 'when_visit_is_complete'],
];
