import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { formatPhoneNumber, toDialAddress } from '#/core/domain/contact-details';
import { getRouteAfterSignIn } from '#/features/sign-in/route-after-sign-in';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { type AreaModes, AuthBasePage } from '#/ui/frame/base-pages/auth-base-page';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { createPageFactory } from '#/ui/frame/pages/create-page-factory';
import type { NavigationTable } from '#/ui/frame/pages/page-types';
import type { UnlockRecord } from '#/ui/people/mfa-unlock';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { loginPageStyles } from './login-page-styles';

/** The usual factory would bring every base page into a browser's first download. */
const pageFactory = createPageFactory({ AuthBasePage: () => AuthBasePage });

const LOGIN_NAVIGATION = {
  auth: {
    area: 'login',
    title: { term: 'sign_in' },
    authorizationRequired: 'auth',
    firstInFlow: true,
    next: getRouteAfterSignIn,
  },
} satisfies NavigationTable;

export const LoginPage = pageFactory(
  'LoginPage',
  { styles: loginPageStyles, navigation: LOGIN_NAVIGATION },
  ({ Parent }) =>
    class LoginPage extends Parent {
      declare readonly props: PageProps & AreaModes;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          practiceSupportNumber: selectors.getPreferenceValue(state, 'support_phone_number', settings.supportPhone),
        };
      }

      onPropUpdated_areaMode(areaMode: AreaModes['areaMode']): void {
        if (areaMode) this.updateAreaMode({ areaMode });
      }

      onPropUpdated_areaSubMode(areaSubMode: AreaModes['areaSubMode']): void {
        if (areaSubMode) this.updateAreaMode({ areaSubMode });
      }

      override getMFAData(): UnlockRecord {
        const record = super.getMFAData();
        return { ...record, email: this.getState('email') || record.email };
      }

      async login(): Promise<void> {
        const { email, password } = await this.getFormData<{ email: string; password: string }>();
        // The keyboard's submit key is no button, which would refuse a second press.
        if (this.isWaiting('transition')) return;
        this.cleanIntentParams();
        this.updateAreaMode({ areaSubMode: null });
        const { response } = await this.runTransitionAction('login', { email, password });
        // At a second lock-out the route's property is "locked" already, and so tells of no change.
        if (response === 'locked') this.updateAreaMode({ areaSubMode: 'locked' });
      }

      onForgotPasswordPress(): Promise<unknown> {
        return this.navigateTo({ page: 'ForgotPasswordPage' });
      }

      onNoAccountPress(): Promise<unknown> {
        return this.navigateTo({ flow: 'enrollment' });
      }

      /** The dialler asks before it calls. */
      onPhoneCall(): Promise<void> {
        return this.openURL(toDialAddress(this.getState('practiceSupportNumber')));
      }

      onRetryPress(): Promise<void> {
        return this.waitOn('session', () => this.getApp().retrySession());
      }

      renderUntriedSession(): ReactNode {
        return (
          <View style={this.style('notice')}>
            <AdvancedText style={this.style('noticeText')}>{this.langTerm('still_signed_in')}</AdvancedText>
            <Button
              type="link"
              theme="white"
              caption={this.langTerm('try_again')}
              eventID="retrySession"
              // Any press that counts means that the person has gone on without the session.
              disabled={this.isWaiting('session')}
              onPress={this.onRetryPress}
            />
          </View>
        );
      }

      renderLockedNotice(): ReactNode {
        return (
          <View role="alert" style={this.style('notice')}>
            <AdvancedText style={this.style('noticeText')}>
              {this.langTerm('login_account_temporarily_locked')}
            </AdvancedText>
          </View>
        );
      }

      renderSupportPhoneNumber(number: string): ReactNode {
        const phoneNumber = () => (
          <Link
            raw
            key="support-phone-number"
            eventID="callSupport"
            caption={formatPhoneNumber(number)}
            textStyle={this.style('supportNumber')}
            onPress={this.onPhoneCall}
          />
        );
        return (
          <AdvancedText numberOfLines={1} style={this.style('helpLine')}>
            {this.langTerm('need_help_phone_number', { phoneNumber })}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        const { email, areaSubMode, practiceSupportNumber } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <AuthPageHeader {...this.getPageHeaderProps()} />
            {areaSubMode === 'locked' && this.renderLockedNotice()}
            {(this.getApp().hasUntriedSession() || this.isWaiting('session')) && this.renderUntriedSession()}
            <View style={this.style('form')}>
              <Form ref={this.setFormReference}>
                <EmailField
                  theme="auth"
                  field="email"
                  caption={this.langTerm('email_address')}
                  validate="required,email"
                  value={email}
                />
                <PasswordField
                  theme="auth"
                  field="password"
                  caption={this.langTerm('password')}
                  validate="required"
                  onSubmitEditing={this.submitWith(this.login)}
                />
              </Form>
              <NavigationButtons vertical style={this.style('formButtonContainer', 'buttonsEndingInLink')}>
                <Button theme="dark" caption={this.langTerm('sign_in')} eventID="userLogin" onPress={this.login} />
                <Button
                  type="link"
                  theme="dark"
                  caption={this.langTerm('forgot_your_password')}
                  eventID="forgetPassword"
                  onPress={this.onForgotPasswordPress}
                />
              </NavigationButtons>
            </View>
            {this.getApp().getCurrentPracticeHandle()
              ? this.renderLinkUnderForm({
                  caption: this.langTerm('i_dont_have_an_account'),
                  eventID: 'dontHaveAccount',
                  onPress: this.onNoAccountPress,
                })
              : null}
            {practiceSupportNumber ? this.renderSupportPhoneNumber(practiceSupportNumber) : null}
          </ContainerView>,
        );
      }
    },
);
