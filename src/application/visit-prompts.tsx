import type { EventArguments } from '#/component/events';
import type { ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitImpending, VISIT_STATES } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import { get } from '#/core/utils/records';
import type { RouteInfo } from '#/navigation/route-entry';
import { DISMISSAL, type ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { PushSubscriptions } from './push-subscriptions';

/** A page change closes every modal. The next page has settled by then. */
const PROMPT_RETURN_MS = 500;

/** Opens the prompts about visits that may concern the person wherever they are. */
export class VisitPrompts extends PushSubscriptions {
  private callPrompt: { visitID: ID; close: ModalCloser } | undefined;
  /** The calls that the person knows of. */
  private readonly knownCalls = new Set<ID>();
  /** The visit that was refused for its card, while the person is on that card's page. */
  private refusedVisitID: ID | null = null;

  override resolveState(args: ResolveArgs) {
    const { state, selectors } = args;
    return {
      ...super.resolveState(args),
      familyVisits: selectors.getOpenFamilyVisits(state),
      currentVisitID: selectors.getCurrentVisitID(state),
    };
  }

  onStateUpdated_familyVisits(): void {
    this.followCalls();
  }

  /** The page of one call turns to another by itself. Whoever has joined that one has not answered the former. */
  onStateUpdated_currentVisitID(visitID: ID | null, formerID?: ID | null): void {
    if (visitID && formerID && this.isInCall()) this.knownCalls.delete(formerID);
    this.followCalls();
  }

  onStateUpdated_currentRoute(route: RouteInfo | null): void {
    this.followRefusal(route?.flow === 'preAuth');
    this.followCalls();
  }

  /** The card comes first. Then the person is asked again, wherever they have gone from its page. */
  private followRefusal(isAtCard: boolean): void {
    const formerID = this.refusedVisitID;
    this.refusedVisitID = isAtCard ? this.store.selectors.getCurrentVisitID(this.store.getState()) : null;
    if (this.refusedVisitID) this.knownCalls.delete(this.refusedVisitID);
    else if (formerID) this.delay(() => this.offerStart(formerID), PROMPT_RETURN_MS, 'offerStart');
  }

  private offerStart(visitID: ID): void {
    const { selectors, getState } = this.store;
    const visit = selectors.getVisit(getState(), visitID);
    if (!visit || !isVisitImpending(visit)) return;
    this.onVisitImpending({ visit, user: selectors.getProvider(getState(), visit.preferred_physician_id) });
  }

  /** Asks until the person answers, or somebody has on another device. */
  private followCalls(): void {
    const { familyVisits, currentVisitID } = this.getState();
    const called = familyVisits.filter(({ state }) => state === VISIT_STATES.PENDING);
    const isCalled = (visitID: ID) => called.some(({ id }) => id === visitID);
    for (const id of this.knownCalls) if (!isCalled(id)) this.knownCalls.delete(id);
    // While this device gets into the call, its prompt stays: another "Join Now!" may lie beneath.
    const joined = familyVisits.find((visit) => this.store.selectors.hasJoinedCall(this.store.getState(), visit));
    if (this.callPrompt && !isCalled(this.callPrompt.visitID) && joined?.id !== this.callPrompt.visitID)
      void this.callPrompt.close();

    if (!this.laterCode) return;
    // After the sign-in, the first page may be the call's own.
    const flow = this.navigationService.getCurrentFlow();
    if (!flow || flow === 'auth') return;
    // The visit's own page asks by itself.
    if (currentVisitID && this.isInCall() && isCalled(currentVisitID)) this.knownCalls.add(currentVisitID);
    const visit = called.find(({ id }) => !this.knownCalls.has(id) && id !== this.refusedVisitID);
    if (!visit || this.callPrompt) return;
    const onClose = ({ result }: ModalResult) => {
      this.callPrompt = undefined;
      if (result !== DISMISSAL.result) this.knownCalls.add(visit.id);
      this.delay(this.followCalls, PROMPT_RETURN_MS, 'followCalls');
    };
    const user = this.store.selectors.getProvider(this.store.getState(), visit.preferred_physician_id);
    const { CalledVisitModal } = this.laterCode;
    const close = this.pushModal(
      <CalledVisitModal visit={visit} user={user} autoClose={false} staysOnTop onClose={onClose} />,
    );
    this.callPrompt = { visitID: visit.id, close };
  }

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
    if (visit.id === this.refusedVisitID) return;
    // The home page may have asked already.
    const isOpen = this.getModals().some(
      (modal) => modal.type === ScheduledVisitAlertModal && get(modal.props, 'visit.id') === visit.id,
    );
    if (!isOpen) this.pushModal(<ScheduledVisitAlertModal visit={visit} user={user} />);
  }
}
