import { isWorthRepeating } from '#/api/api-error';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActive, VISIT_STATES } from '#/core/domain/visit-states';
import { GrowingPause } from '#/core/growing-pause';
import type { ID } from '#/core/records/id';
import { WaitingToJoinModal } from '#/features/video/dialogs/waiting-to-join-modal/waiting-to-join-modal';
import { fetchVisit } from '#/push/visit-event';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { noteJoinedCall, recallJoinedCall } from '#/ui/visits/joined-call';
import { Transitions } from './transitions';

/** Nobody goes live unasked: a call is held by the devices that have joined it themselves. */
export class Joining extends Transitions {
  private isAskingToJoin = false;
  private readonly callStartPause = new GrowingPause();

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    const resolved = super.resolveState(args);
    const { visit, isPatient, isProvider, isAttendee, isQuickVisit } = resolved;
    // A provider has nothing else to wait for here, while a patient waits on every device.
    const isUnderWay = isVisitActive(visit) || (isProvider && !isQuickVisit);
    // Guests are let in device by device.
    const mustJoin = isUnderWay && !isAttendee && !(isPatient && isQuickVisit);
    const hasJoined = selectors.hasJoinedCall(state, visit);
    return {
      ...resolved,
      ...this.getState({ hasRecalledCall: false }),
      /** Another device of this person is in the call. */
      isStandingBy: mustJoin && !hasJoined,
      hasOtherVisits: isPatient && selectors.getOpenFamilyVisits(state).some(({ id }) => id !== visit?.id),
      isCallStartUnknown: hasJoined && isVisitActive(visit) && !selectors.getJoinedCallStart(state),
    };
  }

  override componentMounted(): void {
    super.componentMounted();
    this.runHandler(this.recallCall);
  }

  async recallCall(): Promise<void> {
    const { visitID, isStandingBy } = this.getState();
    // Whoever looks at this visit has left the call of another one.
    if (this.isInOtherCall()) await noteJoinedCall(this.getStore(), null);
    else if (visitID && isStandingBy) await recallJoinedCall(this.getStore(), visitID);
    this.setState({ hasRecalledCall: true });
    this.askToJoin();
  }

  /** By its start, this device knows a later call that it has not joined, even if it missed the hold between them. */
  onStateUpdated_isCallStartUnknown(isUnknown: boolean): void {
    if (isUnknown) this.runHandler(this.learnCallStart);
  }

  private async learnCallStart(): Promise<void> {
    if (!this.getState('isCallStartUnknown')) return;
    try {
      const visit = await fetchVisit(this, this.getState('visitID'), { glance: true });
      if (visit?.started_at && isVisitActive(visit) && this.getJoinedVisitID() === visit.id)
        await noteJoinedCall(this.getStore(), visit.id, visit.started_at);
    } catch (error) {
      if (isWorthRepeating(error)) this.delay(this.learnCallStart, this.callStartPause.take(), 'callStart');
    }
  }

  /** The person has just answered the call of another visit, whose page is on its way. */
  private isInOtherCall(): boolean {
    const joinedVisitID = this.getJoinedVisitID();
    return joinedVisitID !== null && joinedVisitID !== this.getState('visitID');
  }

  private getJoinedVisitID(): ID | null {
    return this.getStore(({ state, selectors }) => selectors.getJoinedVisitID(state));
  }

  onStateUpdated_isStandingBy(): void {
    this.askToJoin();
  }

  override onPendingVisit(): void {
    super.onPendingVisit();
    // Called anew: whatever this device had joined is over, though it may not have heard of the end. The provider has
    // joined by calling, unless that was an earlier call, whose start is known.
    const { isPatient, isQuickVisit, visitID } = this.getState();
    const hasCallStart = this.getStore(({ state, selectors }) => selectors.getJoinedCallStart(state)) !== null;
    if ((isPatient || hasCallStart) && !isQuickVisit && this.getJoinedVisitID() === visitID)
      void noteJoinedCall(this.getStore(), null);
    this.askToJoin();
  }

  override onActiveVisit(): void {
    super.onActiveVisit();
    this.askToJoin();
  }

  /** Whether the device is connected to the video session, and may hold camera and microphone. */
  isInSession(): boolean {
    const { active, suspendVideoChat, isStandingBy, isOutOfDate } = this.getState();
    return active && !suspendVideoChat && !isStandingBy && !isOutOfDate;
  }

  /** The next call is joined anew. */
  override onRequeueVisit(byThisUser: boolean, reassigned?: boolean): void {
    void noteJoinedCall(this.getStore(), null);
    this.closeWaitingPrompts();
    super.onRequeueVisit(byThisUser, reassigned);
  }

  /** The provider has called the patient, or the call goes on without this device. */
  private isJoinDue(): boolean {
    const { visit, isPatient, isQuickVisit, isStandingBy } = this.getState();
    const isCalled = isPatient && !isQuickVisit && visit?.state === VISIT_STATES.PENDING;
    if (!this.isFollowingVisit() || this.hasLeftPage() || this.isInOtherCall()) return false;
    return isCalled || (isStandingBy && isVisitActive(visit));
  }

  private askToJoin(): void {
    const { isPatient, patient, familyPatient, hasRecalledCall } = this.getState();
    if (!hasRecalledCall || this.isAskingToJoin || !this.isJoinDue()) return;
    this.isAskingToJoin = true;
    this.pushWaitingPrompt(
      <WaitingToJoinModal
        provider={isPatient ? undefined : patient}
        patient={familyPatient}
        autoClose={false}
        // A provider who stands by still lets guests in.
        staysOnTop={isPatient}
        buttons={this.addWayOut}
        onJoin={this.onJoinNow}
        onClose={this.onJoinPromptClosed}
      />,
    );
  }

  /**
   * The call goes on with another device, and both homes lead back into it. Whoever is still called has to answer,
   * unless another visit of the family may be what they came for.
   */
  private addWayOut(buttons: DialogButtons): DialogButtons {
    const { isStandingBy, hasOtherVisits } = this.getState();
    if (!isStandingBy && !hasOtherVisits) return buttons;
    const caption = this.langTerm(this.getState('isPatient') ? 'upcoming_visits' : 'back_to_waiting_room');
    return [...buttons, { group: 1, type: 'link', caption, testID: 'leaveToOtherDevice', onPress: this.goHome }];
  }

  /** The prompt stays when the visit could not be started, for another try. */
  private async onJoinNow(): Promise<boolean> {
    const visit = this.getState('visit');
    if (!visit) return false;
    if (!isVisitActive(visit)) return Boolean(await this.runAction('startVisit', visit, true, false));
    await noteJoinedCall(this.getStore(), visit.id);
    return true;
  }

  private onJoinPromptClosed(closing: ModalResult): void {
    this.isAskingToJoin = false;
    this.askAgainAfterDismissal(closing, this.askToJoin);
  }
}
