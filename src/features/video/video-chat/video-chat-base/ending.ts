import type { ModalCloser } from '#/component/modal-context';
import { openCall } from '#/component/open-call';
import { isAttendeeUser } from '#/core/domain/roles';
import { isVisitActiveOrPending, isVisitPaid, isVisitPatientWaiting } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { noteJoinedCall } from '#/ui/visits/joined-call';
import { askAbout } from '#/ui/visits/visit-question';
import { Joining } from './joining';

/** Where the page leads by itself, and where nothing has been begun. */
const PAGES_AFTER_VISIT: (string | undefined)[] = ['VisitSurveyPage', 'UpcomingVisitPage', 'VisitSummaryPage'];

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
    const visit = this.getState('visit');
    if (this._closeEndCallNotice || !visit) return;
    const role = this.getState('isPatient') ? 'patient' : 'provider';
    const step = cancel ? 'cancel' : 'end';
    this._closeEndCallNotice = this.showConfirmModal({
      title: this.langTerm(`${role}_are_you_sure_${step}_visit_title`),
      message: askAbout(this, visit, this.langTerm(`${role}_are_you_sure_${step}_visit_message`)),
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
    const name = this.getCounterpartName();
    this.onCompleteVisit(confirmed);
    void noteJoinedCall(this.getStore(), null);
    if (!tellsServer) return;
    // Until the server says otherwise, this device's home doesn't lead back into the call.
    if (this.getState('isPatient')) {
      const { dispatch, actions } = this.getStore();
      void dispatch(actions.updateVisits({ id: visit.id, completed_at: new Date().toISOString() }));
    }
    await this.reportEnd(visit, name);
  }

  /**
   * The next page looks as if the visit were over, so a failure is put as a question, which outlasts this page. Answers
   * whether the visit is over. `name` is that of the other side.
   */
  private async reportEnd(visit: VisitRecord, name: string): Promise<boolean> {
    const app = this.getApp();
    const { selectors, getState } = this.getStore();
    try {
      await this.runNamedAction('endVisit', visit, false);
      return true;
    } catch (error) {
      // As it is now: a refused step has loaded it.
      const current = selectors.getVisit(getState(), visit.id);
      if (!isVisitActiveOrPending(current)) {
        app.popFailure(this.getToastOrigin('endVisit'), true);
        // Only the answer was lost, unless the provider has put the patient on hold just before.
        if (!isVisitPatientWaiting(current)) return true;
        await this.returnToQueue(visit, name);
        return false;
      }
      const title = this.langTerm('visit_could_not_be_ended', { full_name: name });
      const message = `${this.langTerm('visit_is_still_open')} ${this.langTerm('would_you_like_try_again')}`;
      app.showConfirmModal({
        title,
        message,
        onConfirm: () => this.runHandler(() => this.endAfterAll(visit, name)),
        // Else the failure would go on covering the screen, also in the next patient's call. Back is a no, too.
        onClose: ({ result }) => {
          if (result !== 1) app.popFailure(this.getToastOrigin('endVisit'), true);
        },
      });
      throw error;
    }
  }

  /** By now a provider may be in the next patient's call. */
  private async endAfterAll(visit: VisitRecord, full_name: string): Promise<void> {
    if (!(await this.reportEnd(visit, full_name))) return;
    this.getApp().pushToast({
      type: 'success',
      message: this.langTerm('visit_with_somebody_has_ended', { full_name }),
    });
  }

  /** Nobody waits unawares. Whoever has gone on to something else finds the visit at home. */
  private async returnToQueue(visit: VisitRecord, full_name: string): Promise<void> {
    const app = this.getApp();
    const store = this.getStore();
    await store.dispatch(store.actions.updateVisits({ id: visit.id, completed_at: null }));
    await this.departure?.catch(() => {});
    if (!PAGES_AFTER_VISIT.includes(app.getNavigationService().getCurrentPage())) return;
    if (this.getState('isPatient')) {
      await openCall(app, store, visit);
    } else {
      const message = this.langTerm('visit_could_not_be_ended', { full_name });
      const toast = { type: 'error', message } as const;
      await this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true, toast });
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
