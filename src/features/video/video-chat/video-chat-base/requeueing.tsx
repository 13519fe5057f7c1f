import type { ResolveArgs } from '#/component/store-binding';
import { nameVisit } from '#/component/visit-name';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { PatientReassignedModal } from '#/features/video/dialogs/patient-reassigned-modal/patient-reassigned-modal';
import { ProviderRequeueReassignPromptModal } from '#/features/video/dialogs/provider-requeue-reassign-prompt-modal/provider-requeue-reassign-prompt-modal';
import { ReassignToProviderModal } from '#/features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal';
import { RescheduleVisitModal } from '#/features/video/dialogs/reschedule-visit-modal/reschedule-visit-modal';
import { askAbout } from '#/ui/visits/visit-question';
import { takeVisitStep } from '#/ui/visits/visit-step';
import { Ending } from './ending';

const RESCHEDULE_TIMER = 'reschedulePrompt';

/** Sends the visit back to the queue, on to another provider, or back to the calendar. */
export class Requeueing extends Ending {
  private isAskingToRequeue = false;

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    return {
      ...super.resolveState(args),
      allowReassignToProvider: selectors.getVisitTypePreference(state, 'reassign_provider_enabled', false),
      reschedulePromptInterval: Number(
        selectors.getVisitTypePreference(state, 'timing_reschedule_prompt_interval_seconds', 0),
      ),
    };
  }

  async requeueVisitAction(visit: VisitRecord | undefined): Promise<void> {
    if (visit) await takeVisitStep(this, visit, 'requeue');
  }

  async reassignToProviderAction(provider: UserRecord): Promise<void> {
    await this.ombrixAPI('updatePreferedPhysician', { visitID: this.getState('visitID'), providerID: provider.id });
  }

  /** Asks whether to requeue or, where the visit type allows it, to reassign. */
  reassignVisit(): void {
    const visit = this.getState('visit');
    if (this.isAskingToRequeue || !visit) return;
    this.isAskingToRequeue = true;
    const requeue = () => this.runHandler(this.requeueVisit);
    const onClose = () => {
      this.isAskingToRequeue = false;
    };
    if (this.getState('allowReassignToProvider')) {
      this.pushModal(
        <ProviderRequeueReassignPromptModal onDeny={requeue} onConfirm={this.showProviderPicker} onClose={onClose} />,
      );
    } else {
      const title = this.langTerm('are_you_sure_you_want_to_requeue_this_visit');
      this.showConfirmModal({ title, message: nameVisit(this, visit), onConfirm: requeue, onClose });
    }
  }

  async requeueVisit(): Promise<void> {
    this.triggerAnalyticsEvent({ action: 'requeued', actionTarget: 'videoChatCancel', targetType: 'visit' });
    const request = () => this.runNamedAction('requeueVisit', this.getState('visit'));
    if (await this.leaveCallAfter(request)) this.onRequeueVisit(true);
  }

  private showProviderPicker(): void {
    this.pushModal(<ReassignToProviderModal autoClose={false} onAssign={this.onAssignReassignProviderModal} />);
  }

  /** A failure keeps the picker open, with its choice. */
  async onAssignReassignProviderModal({ selectedProvider }: { selectedProvider: UserRecord }): Promise<void> {
    if (!(await this.leaveCallAfter(() => this.runDataAction('reassignToProvider', selectedProvider)))) return;
    const onClose = () => this.handOverVisit(selectedProvider);
    this.pushModal(<PatientReassignedModal provider={selectedProvider} autoClose={false} onClose={onClose} />);
  }

  private handOverVisit(provider: UserRecord): void {
    const visit = this.getState('visit');
    const { dispatch, actions } = this.getStore();
    if (visit) {
      void dispatch(actions.setSessionVisitProviderID(provider.id));
      void dispatch(actions.updateVisits([visit], true));
    }
    this.onRequeueVisit(true);
  }

  /** Somebody who has waited long for a scheduled visit is offered another time. It is not for a guest to choose. */
  armRescheduleTimer(): void {
    const { visit, isQuickVisit, isAttendee, reschedulePromptInterval } = this.getState();
    if (isQuickVisit || isAttendee || !reschedulePromptInterval || !visit?.scheduled_at) return;
    this.delay(this.offerRescheduling, reschedulePromptInterval * 1000, RESCHEDULE_TIMER);
  }

  clearRescheduleTimer(): void {
    this.clearDelay(RESCHEDULE_TIMER);
  }

  private offerRescheduling(): void {
    const { visit } = this.getState();
    const question = this.langTerm('reschedule_visit_modal_message');
    this.popAllModals();
    this.pushWaitingPrompt(
      <RescheduleVisitModal
        message={visit ? askAbout(this, visit, question) : question}
        onWait={this.armRescheduleTimer}
        onReschedule={this.onReschedule}
      />,
    );
  }

  private async onReschedule(): Promise<void> {
    const request = () => this.runTransitionAction('rescheduleVisit', this.getState('visit'));
    if (!(await this.leaveCallAfter(request))) return;
    this.toggleSideBar(false, true);
    await this.navigateTo({ flow: 'scheduleVisit', page: 'ScheduleVisitPage', reset: true });
  }
}
