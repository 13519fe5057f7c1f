import type { ReactNode } from 'react';
import { StatusBar } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { safeArea } from '#/phone/screen/safe-area';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { VideoChatOpenTok } from './opentok/video-chat-opentok';
import { videoChatStyles } from './video-chat-styles';
import { getVisitRoles } from './visit-roles';
import { admitToVisit, getRouteAfterVisit } from './visit-routes';

/** Lets the next page settle before the notice covers its top. */
const CANCEL_NOTICE_DELAY = 1500;

/** The live visit. The video component follows the visit; this page decides where each role goes afterwards. */
export const VideoChatPage = pageFactory(
  'VideoChatPage',
  {
    styles: videoChatStyles,
    navigation: {
      visit: {
        area: 'activeVisit',
        firstInFlow: true,
        props: { disableSceneScrolling: true },
        about: 'visit',
        willMount: admitToVisit,
        next: getRouteAfterVisit,
      },
    },
  },
  ({ Parent }) =>
    class VideoChatPage extends Parent {
      static defaultProps = { noNavigatorStateFreezes: true };

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        const videoSolution = selectors.getCurrentVisitPractice(state)?.video_solution || visit?.video_solution;
        const { visitKey } = this.getState<{ visitKey?: string }>({ visitKey: undefined });
        return {
          ...super.resolveState(args),
          ...getVisitRoles(args),
          videoSolution,
          /** Nothing of one visit's call outlasts the step into another's. On its way out, the page keeps its visit. */
          visitKey: (!this.hasBeenLeft() && visit?.obfuscated_id) || visitKey,
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.addCleanup(safeArea.paint(this.getTheme().getThemeProperties().VIDEO_CHAT_BACKGROUND_COLOR));
      }

      async onCompleteVisit(): Promise<void> {
        this.triggerAnalyticsEvent({ action: 'succeeded', actionTarget: 'videoChatPage', targetType: 'visit' });
        await this.leaveVisit();
      }

      async onCancelVisit(confirmed: boolean): Promise<void> {
        const app = this.getApp();
        const { isPatient, isAttendee } = this.getState();
        // A guest reads that the meeting has ended, whoever ended it.
        const needsNoWord =
          confirmed ||
          isAttendee ||
          this.getStore(({ state, selectors }) =>
            selectors.hasUserCanceledVisit(state, selectors.getCurrentVisit(state)),
          );
        const message = this.langTerm(
          isPatient ? 'your_provider_has_declined_your_visit' : 'your_patient_has_canceled_your_visit',
        );
        // Not a delay of the page, which is gone by then.
        if ((await this.leaveVisit()) && !needsNoWord)
          setTimeout(() => app.pushToast({ type: 'error', message }), CANCEL_NOTICE_DELAY);
      }

      async onRequeueVisit(byThisUser: boolean): Promise<void> {
        if (!byThisUser || this.hasBeenLeft()) return;
        this.toggleSideBar(false, true);
        await this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true });
      }

      /** False when the page stays: the guest of a quick visit is told of the end here. */
      private async leaveVisit(): Promise<boolean> {
        const { isQuickVisit, isPatient } = this.getState();
        if ((isQuickVisit && isPatient) || this.hasBeenLeft()) return false;
        this.toggleSideBar(false, true);
        await this.navigateNext();
        return true;
      }

      override renderPageHeaderBar(): null {
        return null;
      }

      override render(): ReactNode {
        const isOpenTok = /^(tokbox)?$/i.test(this.getState('videoSolution') ?? '');
        return super.render(
          <ContainerView layoutContext="main" style={this.style('page')}>
            <StatusBar hidden />
            {isOpenTok && (
              <VideoChatOpenTok
                key={this.getState('visitKey')}
                onCompleteVisit={this.onCompleteVisit}
                onCancelVisit={this.onCancelVisit}
                onRequeueVisit={this.onRequeueVisit}
              />
            )}
          </ContainerView>,
        );
      }
    },
);
