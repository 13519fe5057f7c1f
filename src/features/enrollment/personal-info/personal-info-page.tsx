import type { ReactNode } from 'react';
import type { AwaitingStates } from '#/component/component-props';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { isAdminUser, isPatientUser, isSalesUser } from '#/core/domain/roles';
import { isUserProfileComplete } from '#/core/domain/users';
import type { TextTermKey } from '#/locales/terms';
import type { EntryArgs } from '#/navigation/route-entry';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { AddDependentButton } from '#/ui/people/add-dependent-button/add-dependent-button';
import { PersonalInfoForm } from '#/ui/people/personal-info-form/personal-info-form';
import { UserActions } from '#/ui/people/user-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';

interface PersonalInfoPageProps extends PageProps {
  /** A read-through before moving on. */
  review?: boolean;
}

function lacksInformation({ direction, state, selectors }: EntryArgs): boolean {
  if (direction === 'back') return true;
  const user = selectors.getCurrentUser(state);
  return (
    !isSalesUser(user) && !isAdminUser(user) && !isUserProfileComplete(user, selectors.getCurrentUserAddress(state))
  );
}

/** The signed-in user's personal information: to complete it at the start, and to change it later. */
export const PersonalInfoPage = pageFactory(
  'PersonalInfoPage',
  {
    mixins: [UserActions],
    navigation: {
      enrollment: {
        area: 'personalInfo',
        step: { caption: 'about_you', visible: true },
        hasSideMenu: true,
        next: { page: 'ChangeTimezonePage' },
        shouldMount: lacksInformation,
      },
      account: {
        area: 'account',
        title: { term: 'my_account' },
        firstInFlow: true,
        hasSideMenu: true,
        // Others have it in their account area.
        sideMenuItem: ({ isFlow, isPatient }) => isPatient && !isFlow('enrollment') && { order: 20, icon: 'user' },
      },
      onboarding: {
        area: 'personalInfo',
        title: { term: 'tell_us_about_you' },
        step: { caption: 'personal_and_practice_information' },
        next: { page: 'PracticeInfoPage' },
        shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
      },
    },
  },
  ({ Parent }) =>
    class PersonalInfoPage extends Parent {
      declare readonly props: PersonalInfoPageProps;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isFormLoading: false }) };
      }

      onFormWaitingChange(_previous: AwaitingStates, current: AwaitingStates): void {
        this.setState({ isFormLoading: Boolean(current.awaitingData) });
      }

      async updateInformation(target?: RouteRequest): Promise<void> {
        const isEnrolling = this.isCurrentFlow('enrollment');
        const userData = await this.getFormData();
        const hasChanged = this.hasFormDataChanged();
        const { willNavigate } = await this.updateUser({
          userData,
          verifyInsurance: !isEnrolling,
          showSuccessToast: !isEnrolling,
        });
        if (willNavigate || this.hasBeenLeft()) return;

        // The save tells only patients, and here no next page shows that it worked.
        if (hasChanged && this.isCurrentFlow('account') && !isPatientUser(this.getState('user'))) {
          this.showToastSuccess(this.langTerm('successfully_updated_information'));
        }
        await (target ? this.navigateTo(target) : this.navigateNext());
      }

      onContinue(): Promise<void> {
        return this.updateInformation();
      }

      addDependent(): Promise<void> {
        return this.updateInformation({ flow: 'addDependentMyAccount' });
      }

      async onContinueToNext(): Promise<void> {
        await this.validateFormData();
        await this.navigateNext();
      }

      onEditPersonalInfoPage(): Promise<unknown> {
        return this.navigateTo({ flow: 'enrollment', page: 'PersonalInfoPage' });
      }

      renderButtons(): ReactNode {
        const { review } = this.props;
        const caption = review || this.isCurrentFlow('enrollment') ? 'continue' : 'update';
        const isSaving = this.isWaiting('transition');
        return (
          <NavigationButtons vertical>
            <Button
              eventID={review ? 'reviewPersonalInfo' : 'savePersonalInfo'}
              testID={caption}
              caption={this.langTerm(caption)}
              disabled={isSaving || this.getState('isFormLoading')}
              waiting={isSaving}
              onPress={review ? this.onContinueToNext : this.onContinue}
            />
            {review && !this.isCurrentFlow('account') && (
              <Button type="link" testID="edit" caption={this.langTerm('edit')} onPress={this.onEditPersonalInfoPage} />
            )}
          </NavigationButtons>
        );
      }

      private getHeaderTerms(): [title: TextTermKey, description: TextTermKey] {
        if (this.isCurrentFlow('account')) return ['my_account_info', 'my_account_info_description'];
        if (this.isCurrentFlow('onboarding')) return ['personal_information', 'personal_information_review'];
        return ['tell_us_about_you', 'your_healthcare_provider_needs_following_info'];
      }

      override render(): ReactNode {
        const { user, isFormLoading } = this.getState();
        const [title, description] = this.getHeaderTerms();
        const header = { pageTitle: this.langTerm(title), pageDescription: this.langTerm(description) };
        return super.render(
          <ContainerView layoutContext="main" testID="viewPersonalInfo">
            <PageHeader {...this.getPageHeaderProps(header, this.props)} />
            {user && (
              <PersonalInfoForm
                key={user.id}
                user={user}
                columns={2}
                reviewState={this.props.review}
                // What is typed while it is being saved would give way to the answer.
                disabled={this.isWaiting('transition')}
                formRef={this.setFormReference}
                onAwaitingStateChange={this.onFormWaitingChange}
              />
            )}
            {this.renderButtons()}
            {this.isCurrentFlow('account') && !isFormLoading && !this.isWaiting('transition') && (
              <AddDependentButton user={user} onPress={this.addDependent} />
            )}
          </ContainerView>,
        );
      }
    },
);
