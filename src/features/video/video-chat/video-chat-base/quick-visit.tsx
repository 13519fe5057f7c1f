/*
 * Decides which waiting prompt each side of a quick visit sees. On the provider's side, the guests
 * listed in the visit's dynamic data drive it: each change of that list runs `showGuestPrompts`,
 * which closes outdated prompts, opens missing ones, and falls back to a general waiting prompt
 * when the list is empty. The same side also loads the guests once on mounting and subscribes to a
 * channel. A patient gets a delayed waiting prompt while the visit is pending, or a notice if it
 * is already complete.
 */
import { isRefusal } from '#/api/api-error';
import type { QuickVisitInitial } from '#/api/routes/quick-visit-routes';
import type { ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitComplete, isVisitPending } from '#/core/domain/visit-states';
import { GrowingPause } from '#/core/growing-pause';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { QuickVisitPatientUnavailableModal } from '#/features/video/dialogs/quick-visit-patient-unavailable-modal/quick-visit-patient-unavailable-modal';
import { QuickVisitPatientWaitingModal } from '#/features/video/dialogs/quick-visit-patient-waiting-modal/quick-visit-patient-waiting-modal';
import { QuickVisitProviderAttendeeReadyModal } from '#/features/video/dialogs/quick-visit-provider-attendee-ready-modal/quick-visit-provider-attendee-ready-modal';
import { QuickVisitProviderAttendeeWaitingModal } from '#/features/video/dialogs/quick-visit-provider-attendee-waiting-modal/quick-visit-provider-attendee-waiting-modal';
import { buildPracticeChannelConnector } from '#/push/channel-connectors';
import { loadGuests } from '#/push/quick-visit';
import type { ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { StateMachine } from './state-machine';

const GUEST_PROMPT_DELAY = 1000;

/** The wait before a quick visit: the guest's for the provider, and the provider's for the guest. */
export class QuickVisit extends StateMachine {
  /** One for each guest who waits, until they have been answered. */
  private readonly guestPrompts = new Map<ID, ModalCloser>();
  /**
   * True while the general waiting prompt is open, so that repeated updates with an empty list
   * don't stack a second one.
   */
  private isAwaitingAttendee = false;
  private readonly loadingPause = new GrowingPause();

  override resolveState(args: ResolveArgs) {
    const attendees = args.selectors.getCurrentVisit(args.state)?.dynamic_data?.attendees;
    return { ...super.resolveState(args), waitingAttendees: attendees?.waiting_to_join };
  }

  override componentMounted(): void {
    super.componentMounted();
    const { visit, isQuickVisit, isPatient } = this.getState();
    if (!isQuickVisit) return;
    if (!isPatient) {
      this.showGuestPrompts();
      this.runHandler(this.listenForGuests);
    } else if (isVisitPending(visit)) {
      // The visit may move on during this pause, so the prompt checks its condition again when the
      // time is up.
      this.delay(this.showGuestWaitingPrompt, GUEST_PROMPT_DELAY);
    } else if (isVisitComplete(visit)) {
      this.closeWaitingPrompts();
      this.pushLastingPrompt(<QuickVisitPatientUnavailableModal autoClose={false} />, () => true);
    }
  }

  onStateUpdated_waitingAttendees(): void {
    this.showGuestPrompts();
  }

  private showGuestPrompts(): void {
    const { visit, isQuickVisit, isPatient, waitingAttendees = [] } = this.getState();
    if (!isQuickVisit || isPatient || !this.isFollowingVisit() || this.hasLeftPage()) return;
    // Somebody who has left or was answered elsewhere waits no more.
    for (const [id, close] of this.guestPrompts) if (!waitingAttendees.some((guest) => guest.id === id)) void close();
    // The map keeps this repeatable: with guests 4 and 9 waiting and a prompt open for 4, only 9
    // gets a new one.
    for (const guest of waitingAttendees) if (!this.guestPrompts.has(guest.id)) this.showGuestPrompt(guest);
    if (waitingAttendees.length === 0 && isVisitPending(visit) && !this.isAwaitingAttendee) this.awaitAttendee();
  }

  private showGuestPrompt(guest: UserRecord): void {
    const onClose = (closing: ModalResult) => {
      // The entry has to go before asking again, because `showGuestPrompts` skips every guest who
      // is still in the map.
      this.guestPrompts.delete(guest.id);
      this.askAgainAfterDismissal(closing, this.showGuestPrompts);
    };
    const modal = <QuickVisitProviderAttendeeReadyModal user={guest} autoClose={false} onClose={onClose} />;
    this.guestPrompts.set(guest.id, this.pushModal(modal));
  }

  private awaitAttendee(): void {
    // The first match wins: an existing attendee, then a new one, and the visit's patient only
    // when there is neither.
    const meant = this.getStore(
      ({ state, selectors }) =>
        selectors.getCurrentVisitExistingAttendee(state) ??
        selectors.getCurrentVisitNewAttendee(state) ??
        selectors.getPatientFromVisit(state, selectors.getCurrentVisit(state)),
    );
    const onClose = (closing: ModalResult) => {
      // Cleared first for the same reason: while it is set, `showGuestPrompts` would not open this
      // prompt again.
      this.isAwaitingAttendee = false;
      this.askAgainAfterDismissal(closing, this.showGuestPrompts);
    };
    this.isAwaitingAttendee = true;
    this.pushWaitingPrompt(<QuickVisitProviderAttendeeWaitingModal user={meant} autoClose={false} onClose={onClose} />);
  }

  async getQuickVisitInitialAction(obfuscatedID: string | undefined): Promise<QuickVisitInitial> {
    return loadGuests(this, obfuscatedID);
  }

  async subscribeToChannelAction(channel: string): Promise<void> {
    const { dispatch, actions } = this.getStore();
    await dispatch(actions.updateSessionNotificationChannels(buildPracticeChannelConnector(channel)));
  }

  /** Whoever waits already was announced before, and would wait for ever. */
  private async listenForGuests(): Promise<void> {
    try {
      const { channel } = await this.runAction('getQuickVisitInitial', this.getState('visit')?.obfuscated_id);
      // Loading takes time, so whether the visit is still being followed is checked before
      // subscribing.
      if (channel && this.isFollowingVisit()) await this.runAction('subscribeToChannel', channel);
    } catch (error) {
      // A refusal is final, while other failures are tried again after a pause. The retry starts
      // from loading, even if only the subscription failed, and the error is passed on in both
      // cases.
      if (!isRefusal(error)) this.delay(this.listenForGuests, this.loadingPause.take());
      throw error;
    }
  }

  private showGuestWaitingPrompt(): void {
    // Evaluated once now and handed on with the prompt, so it reads the state afresh at each call
    // instead of keeping a result.
    const isDue = () => this.isFollowingVisit() && !this.hasBeenInCall && isVisitPending(this.getState('visit'));
    if (isDue()) this.pushLastingPrompt(<QuickVisitPatientWaitingModal autoClose={false} />, isDue);
  }
}
