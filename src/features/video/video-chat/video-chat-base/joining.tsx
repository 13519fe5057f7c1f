import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActive, VISIT_STATES } from '#/core/domain/visit-states';
import { WaitingToJoinModal } from '#/features/video/dialogs/waiting-to-join-modal/waiting-to-join-modal';
import type { DialogButtons } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { DISMISSAL, type ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { noteJoinedCall, recallJoinedCall } from '#/ui/visits/joined-call';
import { PROMPT_RETURN, Transitions } from './transitions';

/** Nobody goes live unasked: a call is held by the devices that have joined it themselves. */
export class Joining extends Transitions {
  private hasRecalledCall = false;
  private isAskingToJoin = false;

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    const resolved = super.resolveState(args);
    const { visit, isPatient, isProvider, isAttendee, isQuickVisit } = resolved;
    // A provider has nothing else to wait for here, while a patient waits on every device.
    const isUnderWay = isVisitActive(visit) || (isProvider && !isQuickVisit);
    // Guests are let in device by device.
    const mustJoin = isUnderWay && !isAttendee && !(isPatient && isQuickVisit);
    return {
      ...resolved,
      /** Another device of this person is in the call. */
      isStandingBy: mustJoin && selectors.getJoinedVisitID(state) !== visit?.id,
    };
  }

  override componentMounted(): void {
    super.componentMounted();
    this.runHandler(this.recallCall);
  }

  private async recallCall(): Promise<void> {
    const { visitID, isStandingBy } = this.getState();
    if (visitID && isStandingBy) await recallJoinedCall(this.getStore(), visitID);
    this.hasRecalledCall = true;
    this.askToJoin();
  }

  override onPendingVisit(): void {
    super.onPendingVisit();
    this.askToJoin();
  }

  override onActiveVisit(): void {
    super.onActiveVisit();
    this.askToJoin();
  }

  /** Whether the device is connected to the video session, and may hold camera and microphone. */
  isInSession(): boolean {
    const { active, suspendVideoChat, isStandingBy } = this.getState();
    return active && !suspendVideoChat && !isStandingBy;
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
    return this.isFollowingVisit() && !this.hasLeftPage() && (isCalled || (isStandingBy && isVisitActive(visit)));
  }

  private askToJoin(): void {
    if (!this.hasRecalledCall || this.isAskingToJoin || !this.isJoinDue()) return;
    const { isPatient, patient } = this.getState();
    this.isAskingToJoin = true;
    this.pushWaitingPrompt(
      <WaitingToJoinModal
        provider={isPatient ? undefined : patient}
        autoClose={false}
        buttons={this.addWayOut}
        onJoin={this.onJoinNow}
        onClose={this.onJoinPromptClosed}
      />,
    );
  }

  /** The call goes on with another device, and both homes lead back into it. Whoever is still called has to answer. */
  private addWayOut(buttons: DialogButtons): DialogButtons {
    if (!this.getState('isStandingBy')) return buttons;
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

  /** The prompt is the only way into the call, so the back button can't take it away for good. */
  private onJoinPromptClosed({ result }: ModalResult): void {
    this.isAskingToJoin = false;
    if (result === DISMISSAL.result) this.delay(this.askToJoin, PROMPT_RETURN);
  }
}
