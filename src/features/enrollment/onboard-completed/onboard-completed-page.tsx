import type { ReactNode } from 'react';
import { isAdvocateUser } from '#/core/domain/roles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserActions } from '#/ui/people/user-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';

/** Ends the onboarding of a provider or an advocate. */
export const OnboardCompletedPage = pageFactory(
  'OnboardCompletedPage',
  {
    mixins: [UserActions],
    navigation: {
      onboarding: {
        area: 'onboarding',
        shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
        next: ({ state, selectors }) => ({
          flow: isAdvocateUser(selectors.getCurrentUser(state)) ? 'advocateHome' : 'providerHome',
          reset: true,
        }),
      },
    },
  },
  ({ Parent }) =>
    class OnboardCompletedPage extends Parent {
      async onNext(): Promise<void> {
        await this.runNamedAction('welcome', this.getState('user')?.id);
        await this.navigateNext();
      }

      onLogout(): Promise<void> {
        return this.logout();
      }

      override render(): ReactNode {
        const isAdvocate = isAdvocateUser(this.getState('user'));
        const header = this.getPageHeaderProps({
          pageIcon: 'ombrix-e',
          pageTitle: this.langTerm('welcome_to_ombrix'),
          pageDescription: this.langTerm(
            isAdvocate
              ? 'you_have_successfully_set_up_your_account'
              : 'you_have_successfully_set_up_your_account_virtual_practice',
          ),
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm(isAdvocate ? 'enter_my_advocate_portal' : 'enter_my_virtual_practice')}
                onPress={this.onNext}
              />
              <Button type="link" caption={this.langTerm('logout')} onPress={this.onLogout} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
