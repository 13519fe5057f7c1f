import { createRef, type ReactNode } from 'react';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { doesUserHaveAvatar } from '#/core/domain/avatars';
import { isAdminUser, isProviderUser, isSalesUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { hasAnyEnrollmentPageBeenVisited } from '#/features/enrollment/enrollment-history';
import type { InstanceOf } from '#/framework/component/types';
import type { EntryArgs } from '#/navigation/route-entry';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { UserAvatarActions } from '#/ui/people/user-avatar-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { userAvatarPageStyles } from './user-avatar-page-styles';

function shouldAskForPicture({ direction, state, selectors, navigationService }: EntryArgs): boolean {
  if (direction === 'back') return true;
  if (!selectors.getPracticePreferenceValue(state, 'patient_registration_avatar_page_enabled', true)) return false;
  const user = selectors.getCurrentUser(state);
  return (
    !isSalesUser(user) && !isAdminUser(user) && !user?.has_avatar && hasAnyEnrollmentPageBeenVisited(navigationService)
  );
}

const providerHomeOr =
  (route: RouteRequest) =>
  ({ state, selectors }: EntryArgs): RouteRequest =>
    isProviderUser(selectors.getCurrentUser(state)) ? { flow: 'providerHome', reset: true } : route;

/** Adds, replaces or removes the signed-in user's picture. */
export const UserAvatarPage = pageFactory(
  'UserAvatarPage',
  {
    styles: userAvatarPageStyles,
    mixins: [UserAvatarActions],
    navigation: {
      account: {
        area: 'account',
        title: { term: 'about_you' },
        hasSideMenu: true,
        next: providerHomeOr({ flow: 'patientHome', reset: true }),
      },
      enrollment: {
        area: 'enrollment',
        step: { caption: 'account_setup', visible: true },
        hasSideMenu: true,
        next: providerHomeOr({ page: 'SelectPracticePage' }),
        shouldMount: shouldAskForPicture,
      },
    },
  },
  ({ Parent }) =>
    class UserAvatarPage extends Parent {
      private readonly avatar = createRef<InstanceOf<typeof UserAvatar>>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), currentUser: args.selectors.getCurrentUser(args.state) };
      }

      override getAvatarUser(): UserRecord | undefined {
        return this.getState('currentUser');
      }

      onNext(): Promise<unknown> {
        // Opened by a link, the page has no way back and leads home.
        return this.isCurrentFlow(/account/i) && this.canNavigateBack() ? this.navigateBack() : this.navigateNext();
      }

      avatarUploadAction(): void {
        this.avatar.current?.onAvatarUpload();
      }

      override render(): ReactNode {
        const user = this.getState('currentUser');
        const hasPicture = Boolean(doesUserHaveAvatar(user));
        const mainCaption = hasPicture ? 'continue' : 'upload';
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm(hasPicture ? 'upload_complete' : 'add_profile_picture'),
          pageDescription: this.langTerm(hasPicture ? 'thankyou_uploading_picture' : 'help_provider_know_picture'),
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <UserAvatar ref={this.avatar} user={user} size="large" allowUpload wrapperStyle={this.style('avatar')} />
            {hasPicture && (
              <Button
                type="link"
                testID="removeProfilePicture"
                caption={this.langTerm('remove')}
                style={this.style('removeLink')}
                onPress={this.removeProfilePicture}
              />
            )}
            <NavigationButtons vertical>
              <Button
                eventID="updateAvatar"
                testID={mainCaption}
                caption={this.langTerm(mainCaption)}
                onPress={hasPicture ? this.onNext : this.avatarUploadAction}
              />
              {!hasPicture && !this.isCurrentFlow('account') && (
                <Button
                  type="link"
                  eventID="skipAvatar"
                  testID="skip"
                  caption={this.langTerm('skip')}
                  onPress={this.onNext}
                />
              )}
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
