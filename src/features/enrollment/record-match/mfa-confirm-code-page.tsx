import type { ReactNode } from 'react';
import { isRefusal } from '#/api/api-error';
import type { ID } from '#/core/records/id';
import { escapeValidatorValue } from '#/core/validation/specification';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { inEnrollingFlows, maskedContact, RecordMatch } from './record-match';
import { recordMatchStyles } from './record-match-styles';

/** Takes the code that was sent to the matched record's contact. */
export const MFAConfirmCodePage = pageFactory(
  'MFAConfirmCodePage',
  {
    styles: recordMatchStyles,
    mixins: [RecordMatch],
    navigation: inEnrollingFlows({
      shouldMount: ({ direction, state, selectors }) => direction !== 'back' && selectors.isMFARequired(state),
      next: { page: 'AddInsuranceQuestionPage' },
    }),
  },
  ({ Parent }) =>
    class MFAConfirmCodePage extends Parent {
      async verifyCodeAction(token: string, userID: ID | undefined): Promise<void> {
        await this.ombrixAPI('verifyCode', { userID, token }).catch((error: unknown) => {
          // A server that is out of reach has said nothing about the code.
          throw isRefusal(error) ? new Error(this.langTerm('authentication_code_invalid')) : error;
        });
        // Or the next member of the family to enroll would be asked about this record again.
        const matched = { id: userID, has_mfa_data: false, pending_integration_id: null };
        await this.getStore().multiDispatchUpdate({ data: { users: [matched] } });
      }

      resendCodeAction(userID: ID | undefined, patientID: ID | undefined, type: string): Promise<unknown> {
        return this.ombrixAPI('sendCode', { userID, patientID, type });
      }

      private getChannel(): string {
        return this.getState('mfa').optionType.toLowerCase();
      }

      private isBusy(): boolean {
        return this.isWaiting('resendCode', 'verifyCode');
      }

      async onResendCodePress(): Promise<void> {
        if (this.isBusy()) return;
        const { currentMFAUser, mfa } = this.getState();
        await this.runNamedAction('resendCode', currentMFAUser?.id, mfa.data.patientid, this.getChannel());
        // The refusal of the former code.
        this.popAllToasts();
        this.showToastSuccess(this.langTerm('authentication_code_resent'));
      }

      async onVerifyPress(): Promise<void> {
        const { confirm_code } = await this.getFormData<{ confirm_code: string }>();
        if (this.isBusy()) return;
        await this.runNamedAction('verifyCode', confirm_code, this.getState('currentMFAUser')?.id);
        await this.navigateNext();
      }

      override render(): ReactNode {
        const channel = this.getChannel();
        const contact = maskedContact(this.getState('mfa').data, channel);
        const sent = channel === 'email' ? 'authentication_code_sent_by_email' : 'authentication_code_sent_by_phone';
        const header = this.getPageHeaderProps({
          pageTitle: this.langTerm('enter_your_authentication_code'),
          pageDescription: this.langTerm(sent, { contact }),
        });
        const isVerifying = this.isWaiting('verifyCode');
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <Form ref={this.setFormReference}>
              <TextField
                field="confirm_code"
                name="one-time-code"
                caption={this.langTerm('enter_code')}
                validate={`required(message:${escapeValidatorValue(this.langTerm('authentication_code_empty'))})`}
                autoCapitalize="none"
                autoCorrect={false}
                onSubmitEditing={this.submitWith(this.onVerifyPress)}
              />
            </Form>
            <AdvancedText style={this.style('centredText', 'resendQuestion')}>
              {this.langTerm('did_not_get_it')}
            </AdvancedText>
            <Link
              style={this.style('lineLink')}
              caption={this.langTerm(this.isWaiting('resendCode') ? 'resending' : 'resend')}
              eventID="resendMFACode"
              disabled={this.isBusy()}
              onPress={this.onResendCodePress}
            />
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm(isVerifying ? 'verifying' : 'verify')}
                eventID="verifyMFACode"
                disabled={this.isBusy()}
                waiting={isVerifying}
                onPress={this.onVerifyPress}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
