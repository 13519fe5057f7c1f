import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

const forgotPasswordPageStyles = ombrixStyleFactory((theme) => ({
  pageHeader: { paddingBottom: theme.DEFAULT_PADDING },
}));

export const ForgotPasswordPage = pageFactory(
  'ForgotPasswordPage',
  {
    styles: forgotPasswordPageStyles,
    navigation: { auth: { area: 'login', title: { term: 'reset_password' }, authorizationRequired: false } },
  },
  ({ Parent }) =>
    class ForgotPasswordPage extends Parent {
      resetUserPasswordAction(email: string): Promise<unknown> {
        return this.ombrixAPI('resetUserPassword', { email });
      }

      async resetPassword(): Promise<void> {
        try {
          const { email } = await this.getFormData<{ email: string }>();
          if (this.isWaiting('transition')) return;
          await this.runTransitionAction('resetUserPassword', email);
          this.updateAreaMode({ areaSubMode: 'reset' });
        } catch (error) {
          // A server that is out of reach has said nothing about the address.
          if (!isRefusal(error) && !this.errorIsType('Validation', error)) throw error;
          this.showToastError(this.langTerm('email_not_found'));
        }
      }

      renderRequestForm(): ReactNode {
        const isWaiting = this.isWaiting();
        return (
          <>
            <View style={this.style('form')}>
              <Form ref={this.setFormReference}>
                <EmailField
                  theme="auth"
                  field="email"
                  caption={this.langTerm('email_address')}
                  validate="required,email"
                  onSubmitEditing={this.submitWith(this.resetPassword)}
                />
              </Form>
              {this.renderFormButton({
                caption: this.langTerm('send'),
                eventID: 'resetPassword',
                disabled: isWaiting,
                waiting: isWaiting,
                onPress: this.resetPassword,
              })}
            </View>
            {this.renderLinkUnderForm({
              caption: this.langTerm('cancel'),
              eventID: 'cancelResetPassword',
              disabled: isWaiting,
              onPress: this.onBack,
            })}
          </>
        );
      }

      renderDoneButton(): ReactNode {
        return (
          <NavigationButtons vertical>
            <Button theme="white" caption={this.langTerm('done')} eventID="cancelResetPassword" onPress={this.onBack} />
          </NavigationButtons>
        );
      }

      override render(): ReactNode {
        const isSent = this.getState('areaSubMode') === 'reset';
        const pageDescription = this.langTerm(isSent ? 'forgot_password_email_sent' : 'forgot_password_message');
        return super.render(
          <ContainerView layoutContext="main">
            <AuthPageHeader {...this.getPageHeaderProps({ pageTitle: '', pageDescription })} forceMobileDescription />
            {isSent ? this.renderDoneButton() : this.renderRequestForm()}
          </ContainerView>,
        );
      }
    },
);
