import { isVisitActive } from '#/core/domain/visit-states';
import type { AttendeeStatus } from '#/core/records/visit-attendee';
import { storeNews } from '#/store/reload';
import { catchUpOnAttendees } from '../catch-up';
import { type Payload, presentFields } from '../payload';
import { loggablePayload } from '../push-log';
import { admitGuest, catchUpOnQuickVisit, withWaitingGuests } from '../quick-visit';
import { ChannelBase } from './channel-base';

const AVATAR_DELAY_MS = 1500;
const JOIN_ATTEMPT_DELAY_MS = 4000;
const ATTENDEE_STATUSES: AttendeeStatus[] = ['allowed', 'waiting_for_permission', 'removed'];

function readAttendee(attendee: Payload) {
  return presentFields({
    id: attendee.id('id'),
    user_id: attendee.id('user_id'),
    visit_id: attendee.id('visit_id'),
    status: ATTENDEE_STATUSES.find((status) => status === attendee.text('status')),
  });
}

/** The events meant for one user, or for one guest of a quick visit. */
export class UserChannel extends ChannelBase {
  start(): void {
    this.createEventBinding('reportRunUpdate', (event) => this.reportRunUpdate(event));
    this.createEventBinding('avatarUploadComplete', (event) => this.avatarUploadComplete(event));
    this.createEventBinding('userSignOut', (event) => this.userSignOut(event));
    this.createEventBinding('chatSessionUserAdded', (event) => this.chatSessionUserAdded(event));
    this.createEventBinding('permittedJoin', (event) => this.permittedJoin(event));
    this.createEventBinding('deniedJoin', (event) => this.setVisitState(event, 'canceled'));
    this.createEventBinding('backToWaiting', (event) => this.setVisitState(event, 'pending'));
    this.createEventBinding('quickVisitComplete', (event) => this.setVisitState(event, 'completed'));
    this.createEventBinding('attendeeWaiting', (event, isRepeated) =>
      // The guest may have left meanwhile, or have been answered on another device.
      isRepeated ? catchUpOnQuickVisit(this.app) : this.attendeeWaiting(event),
    );
    this.createEventBinding('visitAttendeeAttemptingJoin', (event) => this.attendeeRequestPermission(event));
    this.createEventBinding('visitAttendeeAllowed', (event) => this.updateAttendee(event));
    this.createEventBinding('visitAttendeeRemoved', (event) => this.attendeeRequestDenied(event));
    this.onSubscribed(() => {
      this.app.emit('pushSubscribed');
      return catchUpOnQuickVisit(this.app);
    });
    this.onSubscribed(() => catchUpOnAttendees(this.app), { preventDuplicates: () => 'attendees' });
  }

  private reportRunUpdate(event: Payload): void {
    void this.store.multiDispatchUpdate({ data: { reports: [{ ...event.fields, id: event.id('id') }] } });
  }

  private avatarUploadComplete(event: Payload): void {
    const user = this.store.selectors.getUser(this.state, event.id('user_id'));
    if (!user) return;
    const pictures = presentFields({
      large_url: event.text('large'),
      medium_url: event.text('medium'),
      tiny_url: event.text('tiny'),
      thumb_url: event.text('thumb'),
    });
    this.later(AVATAR_DELAY_MS, () => storeNews(this.app, event, { users: [{ id: user.id, ...pictures }] }));
  }

  private userSignOut(event: Payload) {
    const { getCurrentUserID, getMasterUserID } = this.store.selectors;
    const userID = event.id('user_id');
    // An account holder who is acting for a dependent is still the one signed in.
    const isMe = userID === getCurrentUserID(this.state) || userID === getMasterUserID(this.state);
    return isMe ? this.app.logout() : undefined;
  }

  private chatSessionUserAdded(event: Payload): void {
    const id = this.store.selectors.getVisit(this.state, event.id('visit_id'))?.id;
    const chat_session_id = event.id('chat_session_id');
    if (id && chat_session_id) void storeNews(this.app, event, { visits: [{ id, chat_session_id }] });
  }

  private permittedJoin(event: Payload): Promise<void> {
    return admitGuest(this.app, event);
  }

  private setVisitState(event: Payload, state: string): void {
    const obfuscated_id = event.text('obfuscated_id');
    const held = this.store.selectors.getVisit(this.state, obfuscated_id);
    // With an id, the record of a guest who was never let in would pass for a visit that has a call.
    const keys = presentFields({ id: held ? held.id : event.id('visit_id'), obfuscated_id });
    void storeNews(this.app, event, { visits: [{ ...keys, state }] });
  }

  private async attendeeWaiting(event: Payload): Promise<void> {
    const visitID = event.id('visit_id');
    const attendee = await this.app
      .getAPI()
      .ombrixAPI.getAttendeeInfo({ visitID, attendeeID: event.id('attendee_id') });
    const visit = this.store.selectors.getCurrentVisit(this.state);
    if (!visit || visit.id !== visitID) return;

    const waiting = visit.dynamic_data?.attendees?.waiting_to_join ?? [];
    const others = waiting.filter(({ id }) => id !== attendee.id);
    await this.store.multiDispatchUpdate({
      data: {
        // In a call, the patient is whoever was let in.
        session: isVisitActive(visit) ? undefined : { visit: { patientID: attendee.id } },
        users: [attendee],
        visits: [withWaitingGuests(visit, [...others, attendee])],
      },
    });
  }

  private attendeeRequestPermission(event: Payload): void {
    const id = event.record('visit_attendee').id('id');
    const storedStatus = () => (id === undefined ? undefined : this.state.data.visit_attendees[id]?.data?.status);
    const statusAtArrival = storedStatus();
    this.later(JOIN_ATTEMPT_DELAY_MS, () => {
      // A guest who was let in or turned away meanwhile must not go back to waiting.
      this.updateAttendee(event, storedStatus() === statusAtArrival ? undefined : storedStatus());
    });
  }

  private updateAttendee(event: Payload, newerStatus?: AttendeeStatus): void {
    const attendee = readAttendee(event.record('visit_attendee'));
    const user = event.record('user');
    if (attendee.id === undefined || user.id('id') === undefined) {
      console.error('Empty or malformed push notification', ...loggablePayload(event.fields));
      return;
    }

    const person = presentFields({
      id: user.id('id'),
      first_name: user.text('first_name'),
      last_name: user.text('last_name'),
      full_name: user.text('full_name'),
      email: user.text('email'),
      phone_cell: user.text('phone_cell'),
      current_visit_id: attendee.visit_id,
    });
    const extras = presentFields({ user_agent: event.text('user_agent'), status: newerStatus });
    void storeNews(this.app, event, { visit_attendees: [{ ...attendee, ...extras }], users: [person] });
  }

  private attendeeRequestDenied(event: Payload): void {
    const visit = this.store.selectors.getVisit(this.state, event.id('visit_id'));
    const waiting = visit?.dynamic_data?.attendees?.waiting_to_join ?? [];
    const others = waiting.filter(({ id }) => id !== event.id('user_id'));
    const visits = visit && others.length < waiting.length ? [withWaitingGuests(visit, others)] : [];
    void storeNews(this.app, event, { visit_attendees: [readAttendee(event)], visits });
  }
}
