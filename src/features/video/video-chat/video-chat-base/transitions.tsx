import { cloneElement, type ReactElement } from 'react';
import type { ModalCloser } from '#/component/modal-context';
import { isVisitCanceled, VISIT_STATES } from '#/core/domain/visit-states';
import { PatientReassignedModal } from '#/features/video/dialogs/patient-reassigned-modal/patient-reassigned-modal';
import { ProviderOnHoldModal } from '#/features/video/dialogs/provider-on-hold-modal/provider-on-hold-modal';
import { QuickVisitPatientEndedModal } from '#/features/video/dialogs/quick-visit-patient-ended-modal/quick-visit-patient-ended-modal';
import { QuickVisitPatientOnHoldModal } from '#/features/video/dialogs/quick-visit-patient-on-hold-modal/quick-visit-patient-on-hold-modal';
import { leaveQuickVisit } from '#/features/video/leave-quick-visit';
import { DISMISSAL, type ModalHandler, type ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { VisitCore } from './visit-core';

/** After the back button, which must not leave anybody waiting for ever. */
const PROMPT_RETURN = 500;

/** What happens when the visit enters another phase. */
export class Transitions extends VisitCore.getComponentClass() {
  /** Makes a transition run once, though the user's own step and the update that follows it both lead there. */
  private phase: 'pending' | 'completed' | 'cancelled' | undefined;
  private readonly waitingPrompts: ModalCloser[] = [];
  hasBeenInCall = false;
  /** The way to the next page, after the visit. */
  departure?: Promise<unknown>;

  hasVisitEnded(): boolean {
    return this.phase === 'completed' || this.phase === 'cancelled';
  }

  isQuickVisitGuest(): boolean {
    return this.getState('isQuickVisit') && this.getState('isPatient');
  }

  /** Opens a modal that makes sense only while somebody waits. */
  pushWaitingPrompt(modal: ReactElement): void {
    this.waitingPrompts.push(this.pushModal(modal));
  }

  /** The next page is on its way in, and must not be covered by prompts of this one. */
  hasLeftPage(): boolean {
    return this.getParentPage()?.hasBeenLeft?.() ?? false;
  }

  /** For somebody who has no call to wait for here. */
  async goHome(): Promise<void> {
    this.leaveCall();
    await this.navigateTo({ flow: this.getState('isPatient') ? 'patientHome' : 'providerHome', reset: true });
  }

  /** The back button can't take a prompt away for good without which the person has no way on. */
  askAgainAfterDismissal({ result }: ModalResult, ask: () => void): void {
    if (result === DISMISSAL.result) this.delay(ask, PROMPT_RETURN);
  }

  /** Opens a prompt that stands until it is answered. */
  pushLastingPrompt(modal: ReactElement<{ onClose?: ModalHandler }>, isDue: () => boolean): void {
    const restore = () => {
      if (!this.hasLeftPage() && isDue()) this.pushLastingPrompt(modal, isDue);
    };
    const onClose = (closing: ModalResult) => this.askAgainAfterDismissal(closing, restore);
    this.pushWaitingPrompt(cloneElement(modal, { onClose }));
  }

  closeWaitingPrompts(): void {
    for (const close of this.waitingPrompts.splice(0)) void close();
  }

  onActiveVisit(): void {
    this.phase = undefined;
    this.hasBeenInCall = true;
    this.closeWaitingPrompts();
    this.setState({ active: true, suspendVideoChat: false });
  }

  onPendingVisit(): void {
    if (this.phase === 'pending') return;
    this.phase = 'pending';
    if (!this.getState('isPatient')) return;
    // For a guest who has just arrived the visit is pending too.
    if (this.getState('isQuickVisit') && !this.hasBeenInCall) return;
    this.closeWaitingPrompts();
    if (this.getState('isQuickVisit'))
      this.pushLastingPrompt(<QuickVisitPatientOnHoldModal autoClose={false} />, () => this.phase === 'pending');
  }

  onRequeueVisit(byThisUser: boolean, reassigned = false): void {
    this.phase = undefined;
    this.runHandler(() => this.callProvidedCallback('onRequeueVisit', byThisUser));
    if (byThisUser || !this.getState('isPatient')) return;
    this.popAllModals();
    this.pushWaitingPrompt(
      reassigned ? (
        <PatientReassignedModal patient provider={this.getState('provider')} autoClose={false} />
      ) : (
        <ProviderOnHoldModal autoClose={false} />
      ),
    );
  }

  onCompleteVisit(confirmed: boolean): void {
    if (this.hasVisitEnded()) return;
    this.phase = 'completed';
    this.runHandler(() => {
      this.departure = Promise.resolve(this.callProvidedCallback('onCompleteVisit', confirmed));
      return this.departure;
    });
    this.visitFinalize(confirmed);
  }

  onCancelVisit(confirmed: boolean): void {
    if (this.hasVisitEnded()) return;
    this.phase = 'cancelled';
    const visit = this.getState('visit');
    if (visit && !isVisitCanceled(visit)) {
      const { dispatch, actions } = this.getStore();
      void dispatch(actions.updateVisits([{ ...visit, state: VISIT_STATES.CANCELED }]));
    }
    this.runHandler(() => this.callProvidedCallback('onCancelVisit', confirmed));
    this.visitFinalize(confirmed);
  }

  /** The page takes everybody away but the guest of a quick visit, who may yet be let in again. */
  private visitFinalize(confirmed: boolean): void {
    if (confirmed || !this.isQuickVisitGuest()) this.leaveCall();
    if (!this.isQuickVisitGuest()) return;

    this.setState({ active: false });
    if (!confirmed) {
      this.popAllModals();
      this.pushLastingPrompt(<QuickVisitPatientEndedModal autoClose={false} />, this.hasVisitEnded);
    } else {
      this.runHandler(() => leaveQuickVisit(this.getApp(), this.getState('currentUser')));
    }
  }
}
