import type { ReactNode } from 'react';
import { isRefusal } from '#/api/api-error';
import { Events } from '#/component/events';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { isAttendeeUser } from '#/core/domain/roles';
import { GrowingPause } from '#/core/growing-pause';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { GuestPage } from '../guest-page';
import {
  askToJoin,
  followAnswer,
  getRefusalStatus,
  getRouteAfterRefusal,
  readInvitation,
  WAITING_ROUTE,
} from '../joining';
import { noticePageStyles } from '../notice-page-styles';

const ASK_AGAIN_PAUSE = 500;

/** The guest waits until the visit's provider lets them in or turns them away. */
export const AttendeeWaitingPage = pageFactory(
  'AttendeeWaitingPage',
  {
    styles: noticePageStyles,
    mixins: [GuestPage, Events],
    navigation: { attendee: { title: { term: 'welcome_guest' }, hasSideMenu: false } },
  },
  ({ Parent }) =>
    class AttendeeWaitingPage extends Parent {
      private readonly retryPause = new GrowingPause();
      private hasCanceled = false;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { attendeeID } = readInvitation(state.ui.intentParams);
        return {
          ...super.resolveState(args),
          ...this.getState({ hasFailed: false }),
          currentAttendee: selectors.getAteendeeMembership(state, attendeeID),
          hasAccount: !isAttendeeUser(selectors.getMasterUser(state)),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.on('pushSubscribed', this.askAgain, this.getApp());
      }

      /** The same status may come twice: to somebody who left the call and asks to come back, for one. */
      onStateUpdated_currentAttendee(attendee: VisitAttendeeRecord | undefined): void {
        if (attendee?.status === 'allowed' || attendee?.status === 'removed') this.delay(this.askAgain, 0, 'askAgain');
      }

      /** How things stand is for the server to say: what was pushed may be old, or meant for another device. */
      async askAgain(): Promise<void> {
        if (this.hasBeenLeft() || this.hasCanceled) return;
        // The answer that is under way may be older than the news.
        if (this.isWaiting('transition')) {
          this.delay(this.askAgain, ASK_AGAIN_PAUSE, 'askAgain');
          return;
        }
        const route = await this.runTransitionAction('askAgain').catch((error: unknown) => {
          if (!isRefusal(error)) this.delay(this.askAgain, this.retryPause.take(), 'askAgain');
        });
        if (route) this.retryPause.reset();
        this.setState({ hasFailed: !route });
        if (route && route !== WAITING_ROUTE) await this.navigateTo(route);
      }

      async askAgainAction(): Promise<RouteRequest> {
        const app = this.getApp();
        const store = this.getStore();
        const invitation = readInvitation(store.getState().ui.intentParams);
        try {
          return await followAnswer({ app, store }, invitation, await askToJoin({ app }, invitation));
        } catch (error) {
          if (!getRefusalStatus(error)) throw error;
          return this.leave(error);
        }
      }

      /** Nobody is asked any longer to let them in. */
      override async resumeSession(): Promise<void> {
        this.hasCanceled = true;
        const { visitID } = readInvitation(this.getStore().getState().ui.intentParams);
        const attendeeID = this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
        await this.ombrixAPI('removeVisitAttendee', { visitID, attendeeID }).catch(() => {});
        await super.resumeSession();
      }

      /** Only somebody with an account has anywhere else to go. */
      private async leave(refusal: unknown): Promise<RouteRequest> {
        if (this.getState('hasAccount')) {
          const toast = { type: 'error', message: this.getErrorMessage(refusal) } as const;
          const isPatient = this.getStore(({ state, selectors }) => selectors.isCurrentUserAPatient(state));
          return { flow: isPatient ? 'patientHome' : 'providerHome', reset: true, urlParams: {}, toast };
        }
        await this.getApp().logout({ navigate: false });
        return getRouteAfterRefusal(refusal);
      }

      override render(): ReactNode {
        const isWaiting = this.isWaiting('transition');
        const { hasFailed, hasAccount } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps({
                pageIcon: 'connecting',
                pageIconStyle: this.style('icon'),
                pageTitle: this.langTerm('waiting_permission_to_join', '{^^^term}'),
                pageDescription: this.langTerm('waiting_message_permission'),
              })}
            />
            {(hasFailed || hasAccount) && (
              <NavigationButtons vertical>
                {hasFailed && (
                  <Button
                    eventID="askAgain"
                    caption={this.langTerm('try_again')}
                    disabled={isWaiting}
                    waiting={isWaiting}
                    onPress={this.askAgain}
                  />
                )}
                {hasAccount && this.renderCancelButton()}
              </NavigationButtons>
            )}
          </ContainerView>,
        );
      }
    },
);
