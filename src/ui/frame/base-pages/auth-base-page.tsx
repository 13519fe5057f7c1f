import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { getErrorMessage, isRefusal } from '#/api/api-error';
import type { LoginRequest, LoginResult } from '#/component/application-services';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { GRADIENT_BACKGROUND } from '#/core/first-pictures';
import type { UserRecord } from '#/core/records/user';
import type { PropsOf } from '#/framework/component/types';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { MFAUnlock } from '#/ui/people/mfa-unlock';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import type { ContentRules } from '#/ui/toolkit/text/verbiage-view/content-rules';
import { authBasePageStyles } from './auth-base-page-styles';
import { BasePage } from './base-page';

/** Which of its forms a page shows. */
export interface AreaModes {
  areaMode?: string | null;
  areaSubMode?: string | null;
}

/** The pages before a session: on the practice's colour, without a header bar, and aware of an invitation link. */
export const AuthBasePage = componentFactory(
  'AuthBasePage',
  ({ Parent }) =>
    class AuthBasePage extends Parent {
      static override pagePrefix = 'Auth';
      override styleSheet = authBasePageStyles;
      /** By e-mail address, so that the answer for an earlier link is never taken for that of a later one. */
      readonly invitedUsers = new Map<string, UserRecord | undefined>();

      override resolveState(args: ResolveArgs) {
        const { email, enroll, invitationToken, resetPasswordToken, userTags = null } = args.state.ui.intentParams;
        return {
          ...super.resolveState(args),
          ...this.getState<AreaModes>({}),
          currentPractice: args.selectors.getCurrentPractice(args.state),
          // In a guest's link it is encoded, and no address to offer or to look up.
          email: email?.includes('@') ? email : undefined,
          enroll,
          invitationToken,
          resetPasswordToken,
          userTags,
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.lookUpInvitation();
      }

      /** A link may also arrive while the page is open. */
      onStateUpdated_email(_email: unknown, _former: unknown, initial: boolean): void {
        if (!initial) this.delay(this.lookUpInvitation, 0);
      }

      lookUpInvitation(): void {
        const { email, enroll } = this.getState();
        if (email && enroll !== false) void this.runAction('loadUserInviteData', email);
      }

      async loadUserInviteDataAction(email: string): Promise<void> {
        const { getState, selectors, multiDispatchUpdate } = this.getStore();
        try {
          const user = (await this.ombrixAPI('getUserInviteData', { email })).data ?? undefined;
          this.invitedUsers.set(email, user);
          // Somebody who is signed in stays the current user.
          if (!user || selectors.getMasterUserID(getState())) return;
          await multiDispatchUpdate({ data: { users: [user], session: { currentUserID: user.id } } });
        } catch (error) {
          if (!isRefusal(error)) throw error;
          if (!this.hasBeenLeft()) await this.turnInvitationDown(error);
        }
      }

      async turnInvitationDown(refusal: unknown): Promise<void> {
        // Or every further page, the one for a forgotten password too, would ask again and lead back here.
        this.getApp().updateBrowserNavigationStack(undefined, { enroll: false });
        const isTaken = /user-not-new/i.test(getErrorMessage(refusal));
        const message = this.langTerm(isTaken ? 'email_has_already_been_taken' : 'unable_to_find_matching_user');
        await this.navigateTo({ ...LOGIN_ROUTE, reset: true, toast: { type: 'error', message } });
      }

      /** What a link said about the form to show holds only until the form is sent. */
      cleanIntentParams(): void {
        const { dispatch, actions, getState } = this.getStore();
        const { areaMode, areaSubMode, ...rest } = getState().ui.intentParams;
        void dispatch(actions.updateUIIntentParams(rest));
      }

      updateAreaMode(modes: AreaModes): void {
        this.setState(modes);
      }

      loginAction(request: LoginRequest): Promise<LoginResult> {
        return this.getApp().login(request);
      }

      override onBack(): Promise<unknown> {
        return this.canNavigateBack() ? this.navigateBack() : this.navigateTo({ flow: 'auth', reset: true });
      }

      getTOSVerbiageViewProps(): { webviewCSS: ContentRules } {
        return { webviewCSS: this.styleProp('TERMS_CSS') };
      }

      renderFormButton(button: PropsOf<typeof Button>): ReactNode {
        return (
          <NavigationButtons vertical style={this.style('formButtonContainer')}>
            <Button theme="dark" {...button} />
          </NavigationButtons>
        );
      }

      renderLinkUnderForm(link: PropsOf<typeof Button>): ReactNode {
        return (
          <NavigationButtons vertical style={this.style('linksUnderForm')}>
            <Button type="link" theme="white" {...link} />
          </NavigationButtons>
        );
      }

      override renderPageHeaderBar(): null {
        return null;
      }

      override renderPageBackgroundImage(): ReactNode {
        return (
          <View
            key="background-image"
            testID="pageBackground"
            style={this.style('pageBackgroundLayout', 'pageBackgroundContainer')}
            aria-hidden
          >
            <Image source={GRADIENT_BACKGROUND} resizeMode="stretch" style={this.style('pageBackgroundImage')} />
            <View style={this.style('halo', 'upperHalo')} />
            <View style={this.style('halo', 'lowerHalo')} />
          </View>
        );
      }
    },
  { parent: BasePage, mixins: [MFAUnlock] },
);
