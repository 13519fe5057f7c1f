import type { ResolveArgs } from '#/component/store-binding';
import {
  isHistoricalVisit,
  isVisitActiveOrPending,
  isVisitPatientWaiting,
  isVisitScheduled,
  isVisitUnscheduled,
  VISIT_STATES,
} from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { ChannelConnector } from '#/core/records/session';
import type { VisitRecord } from '#/core/records/visit';
import { ProviderOnHoldModal } from '#/features/video/dialogs/provider-on-hold-modal/provider-on-hold-modal';
import { platform } from '#/phone/device/platform';
import { wakeLock } from '#/phone/screen/wake-lock';
import { VisitNotificationPreferencesModal } from '#/ui/visits/dialogs/visit-notification-preferences-modal/visit-notification-preferences-modal';
import { Requeueing } from './requeueing';

const KEEP_ALIVE_INTERVAL = 300_000;

/** Turns each change of the visit into its transition, and holds what a visit needs for as long as it is shown. */
export class StateMachine extends Requeueing {
  /** A new provider and the return to the queue come as two events, in either order. */
  private isReassignedInCall = false;
  /** The patient reads that the request has arrived. */
  protected isBeingConfirmed = false;

  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), chatSessionID: args.selectors.getCurrentVisit(args.state)?.chat_session_id };
  }

  override componentMounted(): void {
    super.componentMounted();
    this.addCleanup(wakeLock.activate());
    this.keepSessionAlive();

    const { visit, isPatient, isQuickVisit } = this.getState();
    if (isPatient && !isQuickVisit && isVisitPatientWaiting(visit)) {
      this.isBeingConfirmed = true;
      // Who has been in the call already waits on hold.
      const Notice = visit?.started_at ? ProviderOnHoldModal : VisitNotificationPreferencesModal;
      this.pushWaitingPrompt(<Notice autoClose={false} onClose={this.onConfirmationRead} />);
    }
    this.toggleSideBar(false, true, { visitID: visit?.id, patientID: visit?.patient_id });
  }

  onConfirmationRead(): void {
    this.isBeingConfirmed = false;
  }

  override onVisitStateUpdate(visit: VisitRecord | undefined, previous: VisitRecord | undefined): void {
    const [state, providerID] = [visit?.state, visit?.preferred_physician_id];
    const providerChanged = providerID !== previous?.preferred_physician_id;
    if (state === previous?.state && !providerChanged) return;
    if (platform.isDebugMode()) console.log(' >>>> VISIT STATE UPDATE: ', visit?.id, previous?.state, state);
    this.clearRescheduleTimer();

    if (this.isGivenUp(visit, previous)) {
      this.leaveCall();
      this.onRequeueVisit(true);
      return;
    }

    const isReassigned =
      this.isReassignedInCall || Boolean(providerChanged && providerID && previous?.preferred_physician_id);
    this.isReassignedInCall = isReassigned && state === previous?.state && isVisitActiveOrPending(state);

    if (state === VISIT_STATES.ACTIVE) this.onActiveVisit();
    else if (state === VISIT_STATES.PENDING) this.onPendingVisit();
    else if (state === VISIT_STATES.CANCELED) this.onCancelVisit(false);
    else if (isHistoricalVisit(state)) this.runHandler(() => this.endVisit());
    else if (isVisitUnscheduled(state) || isVisitScheduled(state)) this.runHandler(this.onRescheduledVisit);
    else if (state === VISIT_STATES.SUBMITTED || state === VISIT_STATES.SUBMIT)
      this.onQueuedVisit(isVisitActiveOrPending(previous), isReassigned);
  }

  /** From another phone, the visit's provider has sent it back to the queue or on to a colleague. */
  private isGivenUp(visit: VisitRecord | undefined, previous: VisitRecord | undefined): boolean {
    const { currentUserID, isQuickVisit } = this.getState();
    const wasHeldHere = isVisitActiveOrPending(previous) && previous?.preferred_physician_id === currentUserID;
    if (!visit || isQuickVisit || !wasHeldHere) return false;
    return isVisitPatientWaiting(visit) || visit.preferred_physician_id !== currentUserID;
  }

  /** Another phone has sent the visit back to the calendar, so there is no call left to wait for. */
  private async onRescheduledVisit(): Promise<void> {
    // The next page may have made an appointment the session's visit.
    if (this.hasLeftPage()) return;
    await (this.getState('isAttendee') ? this.endCall() : this.goHome());
  }

  private onQueuedVisit(wasTaken: boolean, isReassigned: boolean): void {
    this.setState({ active: true });
    if (wasTaken || isReassigned) this.onRequeueVisit(false, isReassigned);
    if (!wasTaken) this.armRescheduleTimer();
  }

  /** Nobody touches the screen during a call, so the session would run out. */
  private keepSessionAlive(): void {
    this.delay(() => {
      this.keepSessionAlive();
      return this.getApp().keepAliveHeartbeat(true);
    }, KEEP_ALIVE_INTERVAL);
  }

  onStateUpdated_chatSessionID(chatSessionID: ID | null | undefined): void {
    if (!chatSessionID) return;
    const channel = `presence-visit-chat-${this.getState('visit')?.obfuscated_id}`;
    const connector: ChannelConnector = { channel, channelType: 'chat' };
    const { dispatch, actions } = this.getStore();
    void dispatch(actions.updateSessionNotificationChannels(connector));
    this.addCleanup(() => void dispatch(actions.updateSessionNotificationChannels(connector, true)));
  }
}
