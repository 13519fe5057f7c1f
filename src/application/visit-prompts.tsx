import type { EventArguments } from '#/component/events';
import { get } from '#/core/utils/records';
import { PushSubscriptions } from './push-subscriptions';

/** Opens the prompts that push events ask for. */
export class VisitPrompts extends PushSubscriptions {
  override componentMounted(): void {
    super.componentMounted();
    this.on('visitImpending', this.onVisitImpending);
  }

  protected isInCall(): boolean {
    return this.navigationService.getCurrentPage() === 'VideoChatPage';
  }

  private onVisitImpending(...[{ visit, user }]: EventArguments['visitImpending']): void {
    if (!this.laterCode) return;
    const { ScheduledVisitAlertModal } = this.laterCode;
    // Its button would drop the call without a word to the other side. The home page asks afterwards.
    if (this.isInCall() && this.store.selectors.getCurrentVisitID(this.store.getState()) !== visit.id) return;
    // The home page may have asked already.
    const isOpen = this.getModals().some(
      (modal) => modal.type === ScheduledVisitAlertModal && get(modal.props, 'visit.id') === visit.id,
    );
    if (!isOpen) this.pushModal(<ScheduledVisitAlertModal visit={visit} user={user} />);
  }
}
