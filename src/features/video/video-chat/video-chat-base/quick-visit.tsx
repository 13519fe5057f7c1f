import type { QuickVisitInitial } from '#/api/routes/quick-visit-routes';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActive, isVisitComplete, isVisitPending } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import { QuickVisitPatientUnavailableModal } from '#/features/video/dialogs/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/features/video/dialogs/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/features/video/dialogs/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/features/video/dialogs/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { buildPracticeChannelConnector } from '#/push/channel-connectors';
import { getModelID } from '#/store/toolkit/collection';
import { StateMachine } from './state-machine';

const GUEST_PROMPT_DELAY = 1000;

type WaitingAttendee = UserRecord | null | undefined;

/** The wait before a quick visit: the guest's for the provider, and the provider's for the guest. */
export class QuickVisit extends StateMachine {
  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), waitingAttendee: args.selectors.getCurrentVisitWaitingAttendee(args.state) };
  }

  override componentMounted(): void {
    super.componentMounted();
    const { visit, isQuickVisit, isPatient, waitingAttendee } = this.getState();
    if (!isQuickVisit) return;
    if (!isPatient) {
      this.onStateUpdated_waitingAttendee(waitingAttendee, undefined);
      this.runHandler(this.listenForGuests);
    } else if (isVisitPending(visit)) {
      this.delay(this.showGuestWaitingPrompt, GUEST_PROMPT_DELAY);
    } else if (isVisitComplete(visit)) {
      this.closeWaitingPrompts();
      this.pushWaitingPrompt(<QuickVisitPatientUnavailableModal autoClose={false} />);
    }
  }

  onStateUpdated_waitingAttendee(attendee: WaitingAttendee, previous: WaitingAttendee): void {
    const { visit, isQuickVisit, isPatient } = this.getState();
    if (!isQuickVisit || isPatient || !this.isFollowingVisit()) return;
    if (!attendee?.id) {
      if (!isVisitActive(visit)) this.pushWaitingPrompt(<QuickVisitProviderAttendeeWaitingModal autoClose={false} />);
      return;
    }
    const isPermitted = visit?.dynamic_data?.attendees?.permitted?.some((guest) => getModelID(guest) === attendee.id);
    if (attendee.id !== previous?.id && !isPermitted)
      this.pushWaitingPrompt(<QuickVisitProviderAttendeeReadyModal autoClose={false} />);
  }

  async getQuickVisitInitialAction(obfuscatedID: string | undefined): Promise<QuickVisitInitial> {
    const visit = await this.ombrixAPI('getQuickVisitInitial', { visitID: obfuscatedID });
    if (this.isFollowingVisit()) await this.getStore().multiDispatchUpdate({ data: { visits: [visit] } });
    return visit;
  }

  async subscribeToChannelAction(channel: string): Promise<void> {
    const { dispatch, actions } = this.getStore();
    await dispatch(actions.updateSessionNotificationChannels(buildPracticeChannelConnector(channel)));
  }

  private async listenForGuests(): Promise<void> {
    const { channel } = await this.runAction('getQuickVisitInitial', this.getState('visit')?.obfuscated_id);
    if (channel && this.isFollowingVisit()) await this.runAction('subscribeToChannel', channel);
  }

  private showGuestWaitingPrompt(): void {
    if (this.isFollowingVisit() && isVisitPending(this.getState('visit')))
      this.pushWaitingPrompt(<QuickVisitPatientWaitingModal autoClose={false} />);
  }
}
