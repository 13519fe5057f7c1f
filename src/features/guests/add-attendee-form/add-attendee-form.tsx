import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber } from '#/core/domain/contact-details';
import type { IconName } from '#/core/icons/icon-map';
import type { ID } from '#/core/records/id';
import type { TextTermKey } from '#/locales/terms';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { addAttendeeFormStyles } from './add-attendee-form-styles';

type Invitation = { kind: 'voice' | 'sms' | 'email'; target: string };

const describeTarget = ({ kind, target }: Invitation) => (kind === 'email' ? target : formatPhoneNumber(target));

export interface AddAttendeeFormProps extends BaseProps {
  visitID: ID | undefined;
  onCancel?: () => unknown;
  /** After each invitation. The form stays open for the next one. */
  onCreated?: () => unknown;
}

/** Invites a guest into the visit, by telephone or by e-mail. */
export const AddAttendeeForm = componentFactory(
  'AddAttendeeForm',
  ({ Parent }) =>
    class AddAttendeeForm extends Parent {
      declare readonly props: AddAttendeeFormProps;
      override styleSheet = addAttendeeFormStyles;

      /** Invited without an answer. The server lists nobody who hasn't asked to join, so that only the guest can tell. */
      private unansweredTarget: string | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ callMode: true }) };
      }

      /** Either tab changes to the other form. */
      toggleButton(): void {
        this.setState(({ callMode }) => ({ callMode: !callMode }));
      }

      async inviteAttendeeAction(invitation: Invitation): Promise<void> {
        await this.ombrixAPI('inviteVisitAttendee', { visitID: this.props.visitID, ...invitation });
      }

      private async sendInvitation(invitation: Invitation): Promise<void> {
        if (this.isWaiting('inviteAttendee')) return;
        if (invitation.target !== this.unansweredTarget) {
          await this.invite(invitation);
          return;
        }
        this.showConfirmModal({
          title: this.langTerm('are_you_sure'),
          message: this.langTerm('invitation_may_have_arrived', { target: describeTarget(invitation) }),
          onConfirm: () => this.invite(invitation),
        });
      }

      private async invite(invitation: Invitation): Promise<void> {
        this.unansweredTarget = undefined;
        await this.runNamedAction('inviteAttendee', invitation).catch((error: unknown) => {
          if (!isRefusal(error)) this.unansweredTarget = invitation.target;
          throw error;
        });
        this.clearFormData();
        this.showToastSuccess(this.langTerm('invitation_sent_to', { target: describeTarget(invitation) }));
        await this.callProvidedCallback('onCreated');
      }

      async onSendPhoneInvite(): Promise<void> {
        const { useSms, phone } = await this.getFormData<{ useSms?: boolean; phone: string }>();
        await this.sendInvitation({ kind: useSms ? 'sms' : 'voice', target: phone });
      }

      async onSendEmailInvite(): Promise<void> {
        const { email } = await this.getFormData<{ email: string }>();
        await this.sendInvitation({ kind: 'email', target: email });
      }

      private renderTab(caption: TextTermKey, icon: IconName, isActive: boolean): ReactNode {
        const text = this.style('tabText', isActive && 'activeTabText');
        return (
          <Button
            role="tab"
            aria-selected={isActive}
            theme="white"
            leftIcon={icon}
            caption={this.langTerm(caption)}
            style={this.style('tab')}
            internalContainerStyle={this.style('tabFrame', isActive && 'activeTabFrame')}
            iconStyle={text}
            captionStyle={text}
            onPress={this.toggleButton}
          />
        );
      }

      private renderSendButton(testID: string, onPress: () => Promise<void>): ReactNode {
        const isWaiting = this.isWaiting('inviteAttendee');
        return (
          <Button
            testID={testID}
            eventID={testID}
            caption={this.langTerm('send_invite')}
            disabled={isWaiting}
            waiting={isWaiting}
            onPress={onPress}
          />
        );
      }

      private renderPhoneForm(): ReactNode {
        return (
          <Form key="phone" ref={this.setFormReference}>
            <CheckBoxField field="useSms" testID="useSMS" caption={this.langTerm('send_text_link')} value={false} />
            <PhoneField field="phone" testID="phone" caption={this.langTerm('phone')} validate="required,phone" />
          </Form>
        );
      }

      private renderEmailForm(): ReactNode {
        return (
          <Form key="email" ref={this.setFormReference}>
            <EmailField field="email" testID="emailField" caption={this.langTerm('email')} validate="required,email" />
          </Form>
        );
      }

      override render(): ReactNode {
        const callMode = this.getState('callMode');
        return (
          <View style={this.style('container')}>
            <View role="tablist" style={this.style('tabs')}>
              {this.renderTab('call', 'phone-ringing', callMode)}
              {this.renderTab('invite', 'letter', !callMode)}
            </View>
            <View style={this.style('form')}>
              {callMode ? this.renderPhoneForm() : this.renderEmailForm()}
              {callMode
                ? this.renderSendButton('sendPhoneInvite', this.onSendPhoneInvite)
                : this.renderSendButton('sendEmailInvite', this.onSendEmailInvite)}
            </View>
            <View style={this.style('cancel')}>
              <Link testID="cancelInviteForm" caption={this.langTerm('cancel')} onPress={this.props.onCancel} />
            </View>
          </View>
        );
      }
    },
);
