import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

const setNewPasswordPageStyles = ombrixStyleFactory((theme) => ({
  pageHeader: { paddingBottom: theme.DEFAULT_PADDING },
}));

/** Where the link of a password-reset e-mail leads. */
export const SetNewPasswordPage = pageFactory(
  'SetNewPasswordPage',
  {
    styles: setNewPasswordPageStyles,
    navigation: {
      setNewPassword: { pageType: 'auth', area: 'login', authorizationRequired: false, firstInFlow: true },
    },
  },
  ({ Parent }) =>
    class SetNewPasswordPage extends Parent {
      /** The link sets one password. After a try without an answer, the next may be refused because that one did. */
      private mayBeSet = false;

      async updateUserPasswordAction(password: string, confirmPassword: string): Promise<void> {
        const resetPasswordToken = this.getState('resetPasswordToken');
        try {
          await this.ombrixAPI('updateUserPassword', { password, confirmPassword, resetPasswordToken });
        } catch (error) {
          if (!isRefusal(error)) this.mayBeSet = true;
          else if (this.mayBeSet)
            throw new Error(`${this.getErrorMessage(error)}. ${this.langTerm('new_password_may_hold')}`);
          throw error;
        }
      }

      async updatePassword(): Promise<void> {
        const form = await this.getFormData<{ password: string; password_confirmation: string }>();
        if (this.isWaiting('transition')) return;
        await this.runTransitionAction('updateUserPassword', form.password, form.password_confirmation);
        const toast = { type: 'success', message: this.langTerm('password_updated_successfully') } as const;
        // Also for who has gone back meanwhile: the former password no longer signs them in.
        await this.getNavigationService().navigateTo({ ...LOGIN_ROUTE, reset: true, toast });
      }

      override onBack(): Promise<unknown> {
        return this.navigateTo({ ...LOGIN_ROUTE, reset: true });
      }

      override render(): ReactNode {
        const newPassword = { theme: 'auth', name: 'new-password', validate: 'required,password' };
        const pageTitle = this.langTerm('set_your_password');
        return super.render(
          <ContainerView layoutContext="main">
            <AuthPageHeader {...this.getPageHeaderProps({ pageTitle })} forceMobileDescription />
            <View style={this.style('form')}>
              <Form ref={this.setFormReference}>
                <PasswordField {...newPassword} field="password" caption={this.langTerm('enter_new_password')} />
                <PasswordField
                  {...newPassword}
                  field="password_confirmation"
                  caption={this.langTerm('re_enter_new_password')}
                  onSubmitEditing={this.submitWith(this.updatePassword)}
                />
              </Form>
              {this.renderFormButton({
                caption: this.langTerm('update_password'),
                eventID: 'updatePassword',
                onPress: this.updatePassword,
              })}
            </View>
            {this.renderLinkUnderForm({
              caption: this.langTerm('cancel'),
              eventID: 'cancelUpdatingPassword',
              disabled: this.isWaiting('data', 'transition'),
              onPress: this.onBack,
            })}
          </ContainerView>,
        );
      }
    },
);
