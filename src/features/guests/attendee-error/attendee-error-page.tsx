import type { ReactNode } from 'react';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { GuestPage } from '../guest-page';
import { readInvitation } from '../joining';
import { noticePageStyles } from '../notice-page-styles';

/** An invitation has gone wrong. If that was for want of an answer, a press asks the server again. */
export const AttendeeErrorPage = pageFactory(
  'AttendeeErrorPage',
  {
    styles: noticePageStyles,
    mixins: [GuestPage],
    navigation: { attendee: { title: { term: 'welcome_guest' }, authorizationRequired: false, hasSideMenu: false } },
  },
  ({ Parent }) =>
    class AttendeeErrorPage extends Parent {
      declare readonly props: PageProps & { quickVisitID?: string };

      async askAgain(): Promise<void> {
        const { quickVisitID } = this.props;
        const app = this.getApp();
        const ask = () =>
          quickVisitID
            ? app.startQuickVisit(quickVisitID)
            : this.navigateTo({ flow: 'attendee', page: 'AttendeeJoinPage', reset: true });
        await this.waitOn('transition', () => app.awaitAnswer(ask()));
      }

      override render(): ReactNode {
        const isWaiting = this.isWaiting('transition');
        const hasInvitation = this.props.quickVisitID || readInvitation(this.getState('intentParams')).attendeeID;
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps({
                pageTitle: this.langTerm('welcome_guest'),
                pageDescription: this.langTerm('join_visit_went_wrong'),
              })}
            />
            <AdvancedText style={this.style('note')}>{this.langTerm('invitation_could_not_be_processed')}</AdvancedText>
            {hasInvitation && (
              <NavigationButtons vertical>
                <Button
                  eventID="askAgain"
                  caption={this.langTerm('try_again')}
                  disabled={isWaiting}
                  waiting={isWaiting}
                  onPress={this.askAgain}
                />
              </NavigationButtons>
            )}
          </ContainerView>,
        );
      }
    },
);
