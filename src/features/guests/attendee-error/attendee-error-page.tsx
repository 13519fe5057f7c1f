import type { ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { GuestPage } from '../guest-page';
import { noticePageStyles } from '../notice-page-styles';

/** For links of the practice that tell of an invitation gone wrong. No page of the app leads here. */
export const AttendeeErrorPage = pageFactory(
  'AttendeeErrorPage',
  {
    styles: noticePageStyles,
    mixins: [GuestPage],
    navigation: { attendee: { title: { term: 'welcome_guest' }, authorizationRequired: false, hasSideMenu: false } },
  },
  ({ Parent }) =>
    class AttendeeErrorPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps({
                pageTitle: this.langTerm('welcome_guest'),
                pageDescription: this.langTerm('join_visit_went_wrong'),
              })}
            />
            <AdvancedText style={this.style('note')}>{this.langTerm('invitation_could_not_be_processed')}</AdvancedText>
          </ContainerView>,
        );
      }
    },
);
