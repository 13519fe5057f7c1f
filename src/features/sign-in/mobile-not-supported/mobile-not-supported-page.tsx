import type { ReactNode } from 'react';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { getOpenAppLink, getStoreLink } from './app-links';

const HELP: RouteRequest = { flow: 'notSupported', page: 'HelpPage' };

// The header's logo is white.
const styles = ombrixStyleFactory((theme) => ({
  pageHeader: { backgroundColor: theme.MAIN_COLOR },
  pageDescriptionText: { color: theme.contrastColor(theme.MAIN_COLOR) },
}));

/** Sends somebody in a phone's browser on to the installed app, or to the store that has it. */
export const MobileNotSupportedPage = pageFactory(
  'MobileNotSupportedPage',
  {
    styles,
    navigation: {
      notSupported: { area: 'equipmentTest', pageType: 'account', authorizationRequired: false, firstInFlow: true },
    },
  },
  ({ Parent }) =>
    class MobileNotSupportedPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          currentUser: args.selectors.getCurrentUser(args.state),
          currentPractice: args.selectors.getCurrentPractice(args.state),
        };
      }

      downloadApp(): Promise<void> {
        return this.openURL(getStoreLink(this.getState('currentPractice')));
      }

      openApp(): Promise<void> {
        const { currentPractice, currentUser } = this.getState();
        return this.openURL(getOpenAppLink(currentPractice, currentUser?.secure_authentication_token));
      }

      onNeedHelp(): Promise<unknown> {
        return this.navigateTo(HELP);
      }

      override render(): ReactNode {
        const pageDescription = this.langTerm('to_continue_with_your_visit_please_download');
        return super.render(
          <ContainerView layoutContext="main">
            <AuthPageHeader {...this.getPageHeaderProps({ pageDescription })} forceMobileDescription />
            <NavigationButtons vertical>
              <Button eventID="downloadApp" caption={this.langTerm('download')} onPress={this.downloadApp} />
              <Button
                theme="white"
                eventID="openApp"
                caption={this.langTerm('i_already_have_the_app')}
                onPress={this.openApp}
              />
              <Button
                type="link"
                eventID="needHelp"
                caption={this.langTerm('need_help')}
                disabled={this.isWaiting()}
                onPress={this.onNeedHelp}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
