import type { ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { getAttendeeName } from '#/core/domain/attendee-name';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { AttendeeStatus, VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { AttendeeRequestAccessModal } from '#/features/video/dialogs/attendee-request-access-modal/attendee-request-access-modal';
import type { StreamEvent, VideoStreamRecord } from '#/features/video/video-session-manager/video-event-types';
import type { AttendeeWithUser } from '#/store/models/visit-attendees';
import { reload } from '#/store/reload';
import { DISMISSAL, type ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { recallSwitches } from '#/ui/visits/joined-call';
import { QuickVisit } from './quick-visit';

/** Lets several changes of the waiting list settle. */
const ACCESS_REQUEST_DELAY = 3500;

/** Another device of the same guest is another question. */
const getRequestKey = ({ id, user_agent }: VisitAttendeeRecord) => `${id} ${user_agent}`;

/** The further people of a visit: their requests to join, their coming and going, and who of them talks. */
export class Attendees extends QuickVisit {
  private readonly _attendeePermissionsModals = new Map<string, ModalCloser>();
  private participants?: Promise<unknown>;

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    return {
      ...super.resolveState(args),
      ...this.getState<{ talkingUserID?: ID }>({ talkingUserID: undefined }),
      currentUserAttendee: selectors.getVisitAttendeeForCurrentUser(state, selectors.getCurrentVisit(state)),
      pendingAttendees: selectors.getPendingVisitAttendeesWithUsers(state),
    };
  }

  override construct(): void {
    super.construct();
    this.videoEventsSubscribeTo(['session', 'publisher', 'subscriber']);
  }

  override componentMounted(): void {
    super.componentMounted();
    const { isMultipartyEnabled, isQuickVisit } = this.getState();
    if (isMultipartyEnabled && !isQuickVisit) this.participants = this.runDataAction('getParticipants');
  }

  /** First what was switched off, or the room would see and hear it for a moment. */
  override async recallCall(): Promise<void> {
    const { visitID, currentUserID } = this.getState();
    const switches = visitID ? await recallSwitches(visitID) : undefined;
    if (switches) {
      // A guest's own record comes with the others'.
      await this.participants;
      this.updateAttendeeProperties([currentUserID], switches);
    }
    await super.recallCall();
  }

  async getParticipantsAction(): Promise<void> {
    const visitID = this.getState('visitID');
    try {
      await reload({ getStore: () => this.getStore() }, async () => {
        const { data } = await this.ombrixAPI('getVisitAttendees', { visitID });
        return this.isFollowingVisit() ? data : {};
      });
    } catch {
      console.warn(`The participants of visit ${visitID} could not be loaded`);
    }
  }

  /** Changes this device's records alone. The others learn of a mute from the video platform. */
  updateAttendeeProperties(userIDs: (ID | null | undefined)[], properties: Partial<VisitAttendeeRecord>): void {
    const { visitID, currentUserID } = this.getState();
    const { selectors, getState, dispatch, actions } = this.getStore();
    const findRecord = (userID: ID | null | undefined): VisitAttendeeRecord | undefined => {
      const listed = selectors.getVisitAttendeeForUser(getState(), visitID, userID);
      if (listed || userID !== currentUserID) return listed;
      // A quick visit's guest has no record, and must be able to mute all the same.
      return { id: `user:${visitID}:${currentUserID}`, user_id: currentUserID, visit_id: visitID, status: 'allowed' };
    };
    const changed = [...new Set(userIDs.map(findRecord))].flatMap((attendee) =>
      attendee ? { ...attendee, ...properties } : [],
    );
    if (changed.length > 0) void dispatch(actions.updateVisitAttendees(changed));
  }

  onStateUpdated_pendingAttendees(pending: AttendeeWithUser[]): void {
    // Somebody else may have answered a request.
    for (const [key, close] of this._attendeePermissionsModals) {
      if (!pending.some(({ attendee }) => getRequestKey(attendee) === key)) void close();
    }
    if (pending.length > 0) this.delay(this.showPendingRequests, ACCESS_REQUEST_DELAY);
  }

  private showPendingRequests(): void {
    if (!this.isFollowingVisit()) return;
    for (const { attendee, user } of this.getState('pendingAttendees')) {
      const key = getRequestKey(attendee);
      if (this._attendeePermissionsModals.has(key)) continue;
      const onClose = ({ result }: ModalResult) => {
        this._attendeePermissionsModals.delete(key);
        if (result === DISMISSAL.result) this.delay(this.showPendingRequests, ACCESS_REQUEST_DELAY);
      };
      const modal = (
        <AttendeeRequestAccessModal
          title={this.langTerm('attendee_want_access_visit', { attendeeName: getAttendeeName(user) })}
          autoClose={false}
          onAllow={() => this.runNamedAction('attendeeRequestAllow', attendee)}
          onDeny={() => this.runNamedAction('attendeeRequestDeny', attendee)}
          onClose={onClose}
        />
      );
      this._attendeePermissionsModals.set(key, this.pushModal(modal));
    }
  }

  async attendeeRequestAllowAction({ id, visit_id, user_agent }: VisitAttendeeRecord): Promise<void> {
    await this.ombrixAPI('allowVisitAttendee', { visitID: visit_id, attendeeID: id, attendeeAgent: user_agent });
    await this.storeAttendeeStatus(id, 'allowed');
  }

  async attendeeRequestDenyAction({ id, visit_id, user_id }: VisitAttendeeRecord): Promise<void> {
    await this.ombrixAPI('removeVisitAttendee', { visitID: visit_id, attendeeID: user_id });
    await this.storeAttendeeStatus(id, 'removed');
  }

  /** Unless a push event was faster. It knows better: who was denied may be in the call with another device. */
  private async storeAttendeeStatus(id: ID, status: AttendeeStatus): Promise<void> {
    const { selectors, getState, multiDispatchUpdate } = this.getStore();
    if (selectors.getAteendeeMembership(getState(), id)?.status === 'waiting_for_permission')
      await multiDispatchUpdate({ data: { visit_attendees: [{ id, status }] } });
  }

  getStreamUser(stream: VideoStreamRecord): UserRecord | undefined {
    return this.getStore(({ state, selectors }) => selectors.getStoredUser(state, stream.userID));
  }

  /** The provider for a patient, and the patient for anybody else. */
  getCounterpart(): UserRecord | undefined {
    return this.getState(this.getState('isPatient') ? 'provider' : 'patient');
  }

  /** A dependent's stream is that of the guarantor who sits in the call. */
  isCounterpart({ userID }: VideoStreamRecord): boolean {
    const attendee = this.getStore(({ state, selectors }) =>
      selectors.getVisitAttendeeForUser(state, this.getState('visitID'), userID),
    );
    return (attendee?.user_id ?? userID) === this.getCounterpart()?.id;
  }

  onVideoSessionStreamCreated({ stream }: StreamEvent): void {
    this.showNotification('attendee_connected', stream);
  }

  onVideoSubscriberDisconnected({ stream }: StreamEvent): void {
    this.showNotification('attendee_disconnected', stream);
  }

  onVideoSessionTalkingStreamChanged({ stream }: StreamEvent): void {
    const { isMultipartyEnabled, currentUserID } = this.getState();
    if (isMultipartyEnabled && stream.userID !== currentUserID) this.setState({ talkingUserID: stream.userID });
  }

  /** Patient and provider expect each other, and hear only of the rest. */
  private showNotification(term: 'attendee_connected' | 'attendee_disconnected', stream: VideoStreamRecord): void {
    const { isMultipartyEnabled, isPatient, isProvider, currentUserID } = this.getState();
    const user = this.getStreamUser(stream);
    if (!isMultipartyEnabled || !this.isFollowingVisit() || !user || user.id === currentUserID) return;
    if ((isPatient || isProvider) && this.isCounterpart(stream)) return;
    const message = this.langTerm(term, { attendeeName: getAttendeeName(user) });
    this.showToast({ type: 'info', overlay: true, message });
  }
}
