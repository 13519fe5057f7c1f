import type { ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { GuestPage } from '../guest-page';
import { noticePageStyles } from '../notice-page-styles';

/** Tells a guest that the provider has turned them away. */
export const AttendeeDenyPage = pageFactory(
  'AttendeeDenyPage',
  {
    styles: noticePageStyles,
    mixins: [GuestPage],
    navigation: { attendee: { title: { term: 'notice' }, authorizationRequired: false, hasSideMenu: false } },
  },
  ({ Parent }) =>
    class AttendeeDenyPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps({
                pageIcon: 'deny',
                pageIconStyle: this.style('denyIcon'),
                pageTitle: this.langTerm('unable_join_call', '{^^^term}'),
                pageDescription: this.langTerm('organizer_denied_your_request'),
              })}
            />
          </ContainerView>,
        );
      }
    },
);
