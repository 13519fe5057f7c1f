import type { ReactElement } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ConfirmOptions, ModalCloser } from '#/component/modal-context';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isVisitActive, isVisitPending } from '#/core/domain/visit-states';
import type { ID } from '#/core/records/id';
import type { VisitRecord } from '#/core/records/visit';
import { get } from '#/core/utils/records';
import type { VideoEventInfo } from '#/features/video/video-session-manager/video-events';
import { VideoEvents } from '#/features/video/video-session-manager/video-events';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { getVisitRoles } from '../visit-roles';
import { videoChatBaseStyles } from './video-chat-base-styles';

/** `confirmed` is true when this user asked for the end, false when it came from the other side. */
export interface VideoChatProps extends BaseProps {
  onCompleteVisit?: (confirmed: boolean) => unknown;
  onCancelVisit?: (confirmed: boolean) => unknown;
  onRequeueVisit?: (byThisUser: boolean) => unknown;
}

/** What all layers of `VideoChatBase` share: the visit, its people, and the care for the modals that they open. */
export const VisitCore = componentFactory(
  'VisitCore',
  ({ Parent }) =>
    class VisitCore extends Parent {
      declare readonly props: VideoChatProps;
      static defaultProps = { noNavigatorStateFreezes: true };
      override styleSheet = videoChatBaseStyles;
      /** The user is on the way out, so changes of the visit no longer concern them. */
      isLeaving = false;
      private isMounted = false;
      /** The record that the last update was made for. */
      private followedVisit: VisitRecord | undefined;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        const roles = getVisitRoles(args);
        const { visitKey } = this.getState({ visitKey: visit?.obfuscated_id });
        return {
          ...super.resolveState(args),
          visitKey,
          /** The session has turned to another visit, for which the page makes a component of its own. */
          isOutOfDate: visitKey !== visit?.obfuscated_id,
          ...this.getState({
            active: isVisitActive(visit) || isVisitPending(visit) || !roles.isPatient,
            suspendVideoChat: false,
          }),
          ...roles,
          visit,
          visitID: visit?.id,
          currentUser: selectors.getCurrentUser(state),
          currentUserID: selectors.getCurrentUser(state)?.id,
          patient: selectors.getCurrentVisitPatient(state),
          familyPatient: selectors.getFamilyPatient(state),
          provider: selectors.getCurrentVisitProvider(state),
          isMultipartyEnabled: selectors.getPracticePreferenceValue(
            state,
            'multiparty_visits_enabled',
            false,
            visit?.practice_id,
          ),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.isMounted = true;
        this.followVisit();
      }

      onStateUpdated_visit(): void {
        this.followVisit();
      }

      /** The last events of another visit's call may come when this one has begun. */
      override _videoEventsHandleEvent(info: VideoEventInfo, ...args: unknown[]): unknown {
        const eventVisitID = get<ID>(args, '0.session.visitID') ?? get<ID>(args, '0.stream.visitID');
        const { visitID } = this.getState();
        const isForeign = eventVisitID != null && visitID != null && !isSameID(eventVisitID, visitID);
        return isForeign ? undefined : super._videoEventsHandleEvent(info, ...args);
      }

      /** Hears every change of the visit's record, and at the start the record as it is. */
      onVisitStateUpdate(_visit: VisitRecord | undefined, _previous: VisitRecord | undefined): void {}

      isFollowingVisit(): boolean {
        return this.isMounted && !this.isLeaving && !this.getState('isOutOfDate') && this.canUpdateState();
      }

      private followVisit(): void {
        if (!this.isFollowingVisit()) return;
        const previous = this.followedVisit;
        this.followedVisit = this.getState('visit');
        this.onVisitStateUpdate(this.followedVisit, previous);
      }

      getCounterpartName(): string {
        const { isPatient, provider, patient } = this.getState();
        if (!isPatient) return patient?.full_name || this.langTerm('patient');
        return [provider?.prefix, provider?.full_name || this.langTerm('your_provider', '{_term}')]
          .filter(Boolean)
          .join(' ');
      }

      /** Lets go of the call, and with it of camera and microphone. */
      leaveCall(): void {
        this.isLeaving = true;
        this.setState({ suspendVideoChat: true });
      }

      /**
       * Leaves the call once the server has agreed; after a refusal the call goes on. The push event of the user's own
       * step may come before the answer, and must not pass for the other side's. False while another request runs, and
       * when the page has turned to another visit's call meanwhile.
       */
      async leaveCallAfter(request: () => Promise<unknown>): Promise<boolean> {
        if (this.isLeaving) return false;
        this.isLeaving = true;
        const getVisitID = () => this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
        const visitID = getVisitID();
        try {
          await request();
        } catch (error) {
          this.isLeaving = this.getState('suspendVideoChat');
          this.followVisit();
          throw error;
        }
        if (getVisitID() !== visitID) return false;
        this.leaveCall();
        return true;
      }

      override pushModal(modal: ReactElement): ModalCloser {
        return this.closeWithVisit(super.pushModal(modal));
      }

      override showConfirmModal(options: ConfirmOptions): ModalCloser {
        return this.closeWithVisit(super.showConfirmModal(options));
      }

      /** Only the visit's own modals: when this unmounts, the next page may have opened some already. */
      private closeWithVisit(close: ModalCloser): ModalCloser {
        this.addCleanup(() => void close());
        return close;
      }
    },
  { mixins: [VideoEvents, VideoChatActions] },
);
