import type { ReactElement, ReactNode } from 'react';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { noticePageStyles } from '../notice-page-styles';

/** Tells a guest that the provider has turned them away. */
export const AttendeeDenyPage = pageFactory(
  'AttendeeDenyPage',
  {
    styles: noticePageStyles,
    navigation: { attendee: { title: { term: 'welcome_guest' }, authorizationRequired: false, hasSideMenu: false } },
  },
  ({ Parent }) =>
    class AttendeeDenyPage extends Parent {
      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ back: false });
      }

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
