import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { toLocalDate } from '#/core/dates/dates';
import { isEnrollingForScheduledVisit } from '#/features/enrollment/scheduled-visit-rules';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { userWelcomePageStyles } from './user-welcome-page-styles';

/** Greets somebody for whom the practice has scheduled a visit, and who must complete an account first. */
export const UserWelcomePage = pageFactory(
  'UserWelcomePage',
  {
    styles: userWelcomePageStyles,
    navigation: {
      enrollment: {
        area: 'nli',
        hasSideMenu: true,
        next: { page: 'DependentQuestionPage', reset: true },
        shouldMount: (args) => args.direction === 'back' || isEnrollingForScheduledVisit(args),
      },
    },
  },
  ({ Parent }) =>
    class UserWelcomePage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const scheduledVisit = selectors.getScheduledVisitRequiresPatientConfirmation(state);
        return {
          ...super.resolveState(args),
          currentUser: selectors.getCurrentUser(state),
          currentPractice: selectors.getCurrentPractice(state),
          scheduledVisit,
          provider: selectors.getProvider(state, scheduledVisit?.preferred_physician_id),
        };
      }

      onNext(): Promise<unknown> {
        return this.navigateNext();
      }

      override render(): ReactNode {
        const { currentUser, currentPractice, scheduledVisit, provider } = this.getState();
        const patientName = currentUser?.full_name_with_prefix;
        const providerName = provider?.full_name || this.langTerm('your_provider', '{_term}');
        const time = scheduledVisit?.scheduled_at
          ? this.writeDate(toLocalDate(scheduledVisit.scheduled_at), 'invitation')
          : 'N/A';
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('create_account_with_practice', { practiceName: currentPractice?.name ?? '' }),
          pageDescription: patientName
            ? this.langTerm('patients_appointment_is_scheduled', { patientName, providerName, time })
            : this.langTerm('your_appointment_is_scheduled', { providerName, time }),
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <UserAvatar user={provider} size="medium" wrapperStyle={this.style('avatar')} />
            <AdvancedText style={this.style('pageDescriptionText')}>
              {this.langTerm('complete_account_to_confirm_visit')}
            </AdvancedText>
            <NavigationButtons vertical>
              <Button eventID="createAccount" caption={this.langTerm('continue')} onPress={this.onNext} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
