import type { ReactNode } from 'react';
import { isAttendeeUser } from '#/core/domain/roles';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { getHomeRoute } from '#/navigation/entry-rules';
import { Logo } from '#/ui/frame/logo/logo';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { GuestPage } from '../guest-page';
import { noticePageStyles } from '../notice-page-styles';

/** The end of a guest's visit. Whoever has an account goes home instead. */
export const AttendeeThanksPage = pageFactory(
  'AttendeeThanksPage',
  {
    styles: noticePageStyles,
    mixins: [GuestPage],
    navigation: {
      attendee: {
        title: { term: 'thank_you' },
        authorizationRequired: false,
        hasSideMenu: false,
        willMount: (args) => {
          // The sign-out of a guest who has left may be through already.
          const user = args.selectors.getMasterUser(args.state);
          if (!user || isAttendeeUser(user)) return true;
          const message = langTerm(args.app.getLocale() ?? DEFAULT_LOCALE, 'your_meeting_has_ended');
          return { ...getHomeRoute(args), toast: { type: 'info', message } };
        },
      },
    },
  },
  ({ Parent }) =>
    class AttendeeThanksPage extends Parent {
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps({
                pageTitle: '',
                pageHeaderStyle: this.style('logoHeader'),
                pageDescription: this.langTerm('your_meeting_has_ended', '{^^^term}'),
                pageDescriptionStyle: this.style('ending'),
              })}
            >
              <Logo containerStyle={this.style('logo')} />
            </PageHeader>
          </ContainerView>,
        );
      }
    },
);
