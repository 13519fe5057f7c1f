import type { ReactNode } from 'react';
import { View } from 'react-native';
import { getBody, isRefusal } from '#/api/api-error';
import type { RequestHeaders } from '#/api/headers';
import { toPracticeHeaders } from '#/api/main/ombrix-api-engine';
import type { SignInResult } from '#/api/routes/session-routes';
import type { ResolveArgs } from '#/component/store-binding';
import { getCurrentTimezone } from '#/core/dates/time-zones';
import { getDefaultTOS, getPracticeTOS } from '#/core/domain/consent';
import { SessionEndedError } from '#/core/session-ended-error';
import { get } from '#/core/utils/records';
import { getRouteAfterSignIn } from '#/features/sign-in/route-after-sign-in';
import { watchSession } from '#/store/reload';
import { write } from '#/store/write';
import { buildTOSAgreementsComponents } from '#/ui/fields/agreements/tos-agreements';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PasswordField } from '#/ui/fields/password/password-field';
import { AuthPageHeader } from '#/ui/frame/auth-page-header/auth-page-header';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

interface RegistrationForm {
  email: string;
  password: string;
  password_confirmation: string;
}

const REGISTRATION = 'registration';
const FIELD = { theme: 'auth', pageDataSource: 'enrollment/RegistrationPage' } as const;

const isAboutTakenEmail = (error: unknown) => /taken/i.test(String(get(getBody(error), 'errors.email') ?? ''));

const entry = {
  pageType: 'auth',
  title: { term: 'register' },
  authorizationRequired: false,
  // Or the page would open without the practice's terms.
  willMount: ({ app }) => app.loadPracticeToJoin(),
  next: getRouteAfterSignIn,
} satisfies PageEntry;

/** Opens a patient's account, or completes that of somebody whom the practice has invited. */
export const RegistrationPage = pageFactory(
  'RegistrationPage',
  {
    navigation: {
      auth: { ...entry, area: 'login' },
      enrollment: { ...entry, area: 'registration', firstInFlow: true },
    },
  },
  ({ Parent }) =>
    class RegistrationPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          practice: this.getApp().getPracticeToJoin(),
          isRegistering: args.selectors.isBeingWritten(args.state, REGISTRATION),
        };
      }

      async register(): Promise<void> {
        // Without the practice its terms are not shown, and so can't have been accepted.
        if (!this.getState('practice')) await this.runAction('loadPractice');
        const form = await this.getFormData<RegistrationForm>();
        this.cleanIntentParams();
        if (form.password !== form.password_confirmation) {
          return this.refuseFormData(this.langTerm('passwords_dont_match'), ['password', 'password_confirmation']);
        }
        await this.runTransitionAction('register', form);
      }

      async loadPracticeAction(): Promise<void> {
        const app = this.getApp();
        await app.loadPracticeToJoin();
        if (!app.getPracticeToJoin()) throw new Error(this.langTerm('error_generic_error_message'));
      }

      async registerAction({ email, password, password_confirmation }: RegistrationForm): Promise<void> {
        const { invitationToken, userTags } = this.getState();
        const user = {
          ...(invitationToken ? await this.describeInvitedUser(email) : this.describeNewPatient(email)),
          password,
          password_confirmation,
          ombrix_tos: 'true',
          practice_tos: 'true',
          invitation_token: invitationToken,
          tags: userTags,
        };
        const headers = toPracticeHeaders(this.getState('practice')?.id);
        const isSameSession = watchSession(this);
        await write<SignInResult>(this, {
          subject: REGISTRATION,
          send: async (opened) => {
            const answer = opened ?? (await this.ombrixAPI('createUser', { user, headers, clearToken: true }));
            // Whoever has signed in meanwhile stays.
            if (!isSameSession()) throw new SessionEndedError();
            await this.getApp().enterNewAccount(answer);
            return answer;
          },
          find: () => this.findOpenedAccount({ email, password, headers }),
          looksOnce: true,
        }).catch((error: unknown) => {
          throw isAboutTakenEmail(error) ? new Error(this.describeWayIn()) : error;
        });
      }

      /** Also for somebody whom the practice has invited, but who has come without the invitation's link. */
      describeWayIn(): string {
        return this.langTerm('email_has_account', {
          account: this.langTerm('i_already_have_an_account'),
          password: this.langTerm('forgot_your_password'),
        });
      }

      /** Nothing when the password opens no account of this practice. */
      async findOpenedAccount(
        credentials: Pick<RegistrationForm, 'email' | 'password'> & { headers: RequestHeaders },
      ): Promise<SignInResult | undefined> {
        const answer = await this.ombrixAPI('loginUser', credentials).catch((error: unknown) => {
          if (!isRefusal(error)) throw error;
        });
        return answer?.current_user ? answer : undefined;
      }

      /** Asks again where the look-up at the page's opening did not get through. */
      async describeInvitedUser(email: string) {
        const user = this.invitedUsers.get(email) ?? (await this.ombrixAPI('getUserInviteData', { email })).data;
        if (!user) throw new Error(this.langTerm('unable_to_find_matching_user'));
        return { id: user.id };
      }

      describeNewPatient(email: string) {
        return {
          role: 'patient',
          email,
          invited_by_id: this.getState('practice')?.id,
          invited_by_type: 'Practice',
          timezone: getCurrentTimezone().name,
        };
      }

      override render(): ReactNode {
        const { email, practice, isRegistering } = this.getState();
        const agreements = [getDefaultTOS(this), getPracticeTOS(this, practice)];
        const isWaiting = this.isWaiting() || isRegistering;
        return super.render(
          <ContainerView layoutContext="main">
            <AuthPageHeader {...this.getPageHeaderProps()} practice={practice} />
            <View style={this.style('form')}>
              <Form ref={this.setFormReference}>
                <EmailField
                  {...FIELD}
                  field="email"
                  caption={this.langTerm('email_address')}
                  validate="required,email"
                  value={email}
                  disabled={Boolean(email)}
                />
                <PasswordField
                  {...FIELD}
                  field="password"
                  name="new-password"
                  caption={this.langTerm('create_password')}
                  validate="required"
                />
                <PasswordField
                  {...FIELD}
                  field="password_confirmation"
                  name="new-password"
                  caption={this.langTerm('confirm_password')}
                />

                <View style={this.style('tosContainer')}>
                  {buildTOSAgreementsComponents(agreements, 'auth', FIELD, this.getTOSVerbiageViewProps())}
                </View>
              </Form>
              {this.renderFormButton({
                caption: this.langTerm('register'),
                eventID: 'registerUser',
                disabled: isWaiting,
                waiting: isWaiting,
                onPress: this.register,
              })}
            </View>
            {this.renderLinkUnderForm({
              caption: this.langTerm('i_already_have_an_account'),
              eventID: 'alreadyRegistered',
              disabled: isWaiting,
              onPress: this.onBack,
            })}
          </ContainerView>,
        );
      }
    },
);
