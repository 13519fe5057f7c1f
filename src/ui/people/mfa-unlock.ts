import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { CodeDeliveryData } from '#/core/records/session';
import { firstOf } from '#/core/utils/lists';

export interface UnlockRecord {
  /** The channel by which the code is sent. */
  optionType: string;
  /** Of the locked account. */
  email: string;
  data: CodeDeliveryData;
}

/** Unlocks a locked account by a code that goes to its recovery number. The host's form has a field `confirm_code`. */
export const MFAUnlock = mixinFactory(
  'MFAUnlock',
  ({ Parent }) =>
    class MFAUnlock extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), mfa: args.state.data.session.unlock };
      }

      /** A host that knows the address better than the store overrides this. */
      getMFAData(): UnlockRecord {
        return this.getState('mfa');
      }

      getMFAEmail(): string {
        return this.getMFAData().email;
      }

      getMFAType(): string {
        return this.getMFAData().optionType;
      }

      sendUnlockCode(): Promise<unknown> {
        return this.runTransitionAction('sendUnlockCode');
      }

      sendUnlockCodeAction(email?: string, type?: string): Promise<unknown> {
        return this.ombrixAPI('sendUnlockCode', {
          email: email || this.getMFAEmail(),
          type: type || this.getMFAType(),
        });
      }

      async onResendPress(): Promise<void> {
        await this.runNamedAction('sendUnlockCode');
      }

      async onVerifyPress(): Promise<void> {
        const { confirm_code } = await this.getFormData<{ confirm_code: string }>();
        await this.runNamedAction('verifyCode', confirm_code);
      }

      verifyCodeAction(token: string, email?: string): Promise<unknown> {
        return this.ombrixAPI('verifyUnlockCode', { email: email || this.getMFAEmail(), token });
      }

      getRecoveryPhoneNumber(email?: string): Promise<void> {
        return this.runNamedAction('getRecoveryPhoneNumber', email);
      }

      async getRecoveryPhoneNumberAction(email?: string): Promise<void> {
        const answer = await this.ombrixAPI('getRecoveryPhoneNumber', { email: email || this.getMFAEmail() });
        if (answer.success === false) throw new Error('Invalid user data, please try again.');
        const { dispatch, actions } = this.getStore();
        await dispatch(actions.setSessionUnlock({ ...this.getMFAData(), data: firstOf(answer.data, {}) }));
      }
    },
);
