import type { ModalCloser } from '#/component/modal-context';
import { isAttendeeUser } from '#/core/domain/roles';
import { isVisitActiveOrPending, isVisitPaid } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { noteJoinedCall } from '#/ui/visits/joined-call';
import { Joining } from './joining';

/** Ends or cancels the visit, at the user's wish or because the other side has. */
export class Ending extends Joining {
  private _closeEndCallNotice: ModalCloser | undefined;

  /** With `confirm` the user is asked first. An attendee only leaves, and is not asked. */
  async endVisit(confirm = false, cancel = false): Promise<void> {
    if (this.hasVisitEnded()) return;
    if (this.getState('isAttendee')) await this.endCall();
    else if (confirm) this.askToEnd(cancel);
    else await this.finishVisit(false);
  }

  /** An attendee leaves the call, which goes on for the others. */
  async endCall(): Promise<void> {
    const { visitID, currentUser } = this.getState();
    const app = this.getApp();
    this.onCompleteVisit(true);
    await this.ombrixAPI('removeVisitAttendee', { visitID, attendeeID: currentUser?.id }).catch(() => {});
    if (isAttendeeUser(currentUser)) await app.logout({ navigate: false });
  }

  /** A question that was asked while waiting doesn't outlast the wait. */
  override closeWaitingPrompts(): void {
    super.closeWaitingPrompts();
    void this._closeEndCallNotice?.();
  }

  private askToEnd(cancel: boolean): void {
    if (this._closeEndCallNotice) return;
    const role = this.getState('isPatient') ? 'patient' : 'provider';
    const step = cancel ? 'cancel' : 'end';
    this._closeEndCallNotice = this.showConfirmModal({
      title: this.langTerm(`${role}_are_you_sure_${step}_visit_title`),
      message: this.langTerm(`${role}_are_you_sure_${step}_visit_message`),
      onClose: ({ result }) => {
        this._closeEndCallNotice = undefined;
        if (result === 1) this.runHandler(() => (cancel ? this.withdrawVisit() : this.finishVisit(true)));
      },
    });
  }

  /** Hangs up first: that must work without a network too. */
  private async finishVisit(confirmed: boolean): Promise<void> {
    if (this.hasVisitEnded()) return;
    const visit = this.getState('visit');
    const tellsServer = visit && !isVisitPaid(visit) && !this.isQuickVisitGuest();
    const title = this.langTerm('visit_could_not_be_ended', { full_name: this.getCounterpartName() });
    this.onCompleteVisit(confirmed);
    void noteJoinedCall(this.getStore(), null);
    if (!tellsServer) return;
    // Until the server says otherwise, this device's home doesn't lead back into the call.
    if (this.getState('isPatient')) {
      const { dispatch, actions } = this.getStore();
      void dispatch(actions.updateVisits({ id: visit.id, completed_at: new Date().toISOString() }));
    }
    await this.reportEnd(visit, title);
  }

  /** The next page looks as if the visit were over, so a failure is put as a question, which outlasts this page. */
  private async reportEnd(visit: VisitRecord, title: string): Promise<void> {
    const app = this.getApp();
    const store = this.getStore();
    try {
      await this.runNamedAction('endVisit', visit, false);
    } catch (error) {
      const tryAgain = async () => {
        await this.reportEnd(visit, title);
        app.pushToast({ type: 'success', message: this.langTerm('visit_has_ended') });
      };
      if (!isVisitActiveOrPending(store.selectors.getVisit(store.getState(), visit.id))) {
        // Only the answer was lost.
        app.popFailure(this.getToastOrigin('endVisit'));
        return;
      }
      const message = `${this.langTerm('visit_is_still_open')} ${this.langTerm('would_you_like_try_again')}`;
      app.showConfirmModal({ title, message, onConfirm: () => this.runHandler(tryAgain) });
      throw error;
    }
  }

  /** Asks the server first, or the patient would go home while the visit stays in the queue. */
  private async withdrawVisit(): Promise<void> {
    const visit = this.getState('visit');
    if (!visit) return;
    const request = () => this.runNamedAction('endVisit', visit, true);
    if (this.isQuickVisitGuest() || (await this.leaveCallAfter(request))) this.onCancelVisit(true);
  }
}
