import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isPatientUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { write } from '#/store/write';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { loadAccount } from '#/ui/people/own-account';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NotificationsPanel } from '../notifications/notifications-panel';
import { SectionHeading } from '../section-heading';
import { settingsPanelStyles } from './settings-panel-styles';

interface EmailChange {
  email: string;
  currentPassword: string;
}

interface PasswordChange {
  password: string;
  confirmPassword: string;
  currentPassword: string;
}

const PASSWORD = 'password';

/** Changes the account's e-mail address and password, each confirmed by the current password. */
export const SettingsPanel = componentFactory(
  'SettingsPanel',
  ({ Parent }) =>
    class SettingsPanel extends Parent {
      override styleSheet = settingsPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ emailUpdateVisible: false, passwordUpdateVisible: false }),
          user: selectors.getMasterUser(state),
          currentUser: selectors.getCurrentUser(state),
          isSavingPassword: selectors.isBeingWritten(state, PASSWORD),
        };
      }

      handleEmailChange(value: string | null): void {
        const stored = this.getState('user')?.email ?? '';
        this.setState({ emailUpdateVisible: (value ?? '').toLowerCase() !== stored.toLowerCase() });
      }

      handlePasswordChange(value: unknown): void {
        this.setState({ passwordUpdateVisible: Boolean(value) });
      }

      async updateEmailAction(user: UserRecord, change: EmailChange): Promise<void> {
        await this.ombrixAPI('updateUserEmail', { ...change, userID: user.id });
        await this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateUsers([{ id: user.id, email: change.email }])),
        );
        // Notices may go to the new address from now on.
        void loadAccount(this).catch(() => {});
      }

      async updatePasswordAction(userID: ID, change: PasswordChange): Promise<void> {
        const request = { ...change, userID };
        await write<unknown>(this, {
          subject: PASSWORD,
          send: async (answer) => answer ?? this.ombrixAPI('updateUserPassword', request),
          // A password can't be loaded. If the new one holds already, it is taken for the current one.
          find: () =>
            this.ombrixAPI('updateUserPassword', { ...request, currentPassword: change.password }).catch(
              (error: unknown) => {
                if (!isRefusal(error)) throw error;
              },
            ),
        });
      }

      async updateEmail(): Promise<void> {
        const change = await this.getFormData<EmailChange>(true, 'emailForm');
        const { user } = this.getState();
        if (!user) return;
        await this.runNamedAction('updateEmail', user, change);
        this.showToastSuccess(this.langTerm('email_updated_successfully'));
        if (!this.canUpdateState()) return;
        this.setFormData({ currentPassword: null }, 'emailForm');
        this.setState({ emailUpdateVisible: false });
      }

      async updatePassword(): Promise<void> {
        const change = await this.getFormData<PasswordChange>(true, 'passwordForm');
        const { user } = this.getState();
        if (!user) return;
        await this.runNamedAction('updatePassword', user.id, change);
        this.showToastSuccess(this.langTerm('password_update_success'));
        if (!this.canUpdateState()) return;
        this.setFormData({ password: null, confirmPassword: null, currentPassword: null }, 'passwordForm');
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      renderEmailForm(): ReactNode {
        const { user, emailUpdateVisible } = this.getState();
        const isUpdating = this.isWaiting('updateEmail', 'updatePassword');
        return (
          <>
            <Form ref={this.captureReference('emailForm')} style={this.style('form')}>
              <EmailField
                field="email"
                name="email"
                testID="email"
                caption={this.langTerm('email_address')}
                validate="required,email"
                value={user?.email}
                disabled={isUpdating}
                onChange={this.handleEmailChange}
              />
              {emailUpdateVisible && (
                <PasswordField
                  field="currentPassword"
                  testID="currentPasswordForEmail"
                  caption={this.langTerm('current_password')}
                  validate="required,password"
                />
              )}
            </Form>
            {emailUpdateVisible && (
              <View style={this.style('button')}>
                <Button
                  eventID="updateEmail"
                  testID="updateEmail"
                  caption={this.langTerm('update_email')}
                  disabled={isUpdating}
                  onPress={this.updateEmail}
                />
              </View>
            )}
          </>
        );
      }

      renderPasswordForm(): ReactNode {
        const { passwordUpdateVisible, isSavingPassword } = this.getState();
        return (
          <>
            <Form ref={this.captureReference('passwordForm')} style={this.style('form')}>
              <PasswordField
                field="password"
                name="new-password"
                testID="newPassword"
                caption={this.langTerm('new_password')}
                validate="required,password"
                onChange={this.handlePasswordChange}
              />
              <PasswordField
                field="confirmPassword"
                name="new-password"
                testID="confirmNewPassword"
                caption={this.langTerm('confirm_password')}
                validate="required,password(matchAgainst:password)"
              />
              {passwordUpdateVisible && (
                <PasswordField
                  field="currentPassword"
                  testID="currentPasswordForPassword"
                  caption={this.langTerm('current_password')}
                  validate="required,password"
                />
              )}
            </Form>
            {passwordUpdateVisible && (
              <View style={this.style('button')}>
                <Button
                  eventID="updatePassword"
                  testID="updatePassword"
                  caption={this.langTerm('update_password')}
                  disabled={isSavingPassword}
                  onPress={this.updatePassword}
                />
              </View>
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { currentUser } = this.getState();
        return super.render(
          <>
            <AdvancedText style={this.style('description')}>{this.langTerm('configure_your_account')}</AdvancedText>
            {isPatientUser(currentUser) && (
              <NotificationsPanel key={currentUser?.id} style={this.style('notifications')} />
            )}
            <SectionHeading>{this.langTerm('update_email').toUpperCase()}</SectionHeading>
            {this.renderEmailForm()}
            <SectionHeading>{this.langTerm('update_password').toUpperCase()}</SectionHeading>
            {this.renderPasswordForm()}
          </>,
        );
      }
    },
  PanelBase,
);
