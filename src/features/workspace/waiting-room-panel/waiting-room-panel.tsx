import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isVisitPatientWaiting } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import type { VisitRowPress, VisitRowProps } from '#/ui/visits/visit-row/visit-row';
import { type EmptyListTexts, VisitViewPanel } from '#/ui/visits/visit-view-panel/visit-view-panel';
import { waitingRoomPanelStyles } from './waiting-room-panel-styles';

/** The user's visits that are waiting or under way, to open, start or cancel. */
export const WaitingRoomPanel = componentFactory(
  'WaitingRoomPanel',
  ({ Parent }) =>
    class WaitingRoomPanel extends Parent {
      override styleSheet = waitingRoomPanelStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), visits: args.selectors.getSubmittedAndActiveVisits(args.state) };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.resetVisit();
      }

      override getDataSourceItems(): readonly VisitRecord[] {
        return this.getState('visits');
      }

      override getVisitQuery() {
        return { providerID: this.getState('currentUser')?.id, filters: { status: 'waiting', kind: 'all' } };
      }

      /** Whether a patient was handed over, or a colleague has taken or given back one who waits for anybody. */
      override dataSourceShouldInvalidateItemCache(visit: VisitRecord, former: VisitRecord): boolean {
        const isOwn = isSameID(visit.preferred_physician_id, this.getState('currentUser')?.id);
        return (
          super.dataSourceShouldInvalidateItemCache(visit, former) ||
          visit.preferred_physician_id !== former.preferred_physician_id ||
          (!isOwn && isVisitPatientWaiting(visit) !== isVisitPatientWaiting(former))
        );
      }

      async onDeclineVisit({ visit }: VisitRowPress): Promise<void> {
        if (!(await this.cancelVisit(visit))) return;
        this.toggleSideBar(false);
        await this.resetVisit();
      }

      onSelectVisit({ visit }: VisitRowPress): void {
        this.toggleSideBar(false);
        this.openVisit(visit, () =>
          this.navigateTo(visit.kind === 'quick' ? { flow: 'visit' } : { page: 'VisitInfoPage' }),
        );
      }

      onStartVisit({ visit }: VisitRowPress): Promise<unknown> {
        this.abandonOpening();
        return this.startVisit(visit);
      }

      override getVisitRowProps(): Partial<VisitRowProps> {
        return { onSelect: this.onSelectVisit, onStart: this.onStartVisit, onDecline: this.onDeclineVisit };
      }

      override getEmptyListTexts(): EmptyListTexts {
        return {
          emptyIcon: 'sofa',
          emptyMessage: this.langTerm('provider_waiting_room_no_visits'),
          noItemsFoundMessage: this.langTerm('no_patients_for_search_criteria'),
        };
      }
    },
  { parent: VisitViewPanel, mixins: [VideoChatActions] },
);
