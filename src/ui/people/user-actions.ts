import { getLoggableFacts } from '#/api/loggable-facts';
import { mixinFactory } from '#/component/component-factory';
import type { FormValues } from '#/component/forms';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { formatBirthDate } from '#/core/domain/age';
import { isPatientUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { get } from '#/core/utils/records';
import { InsuranceActions } from './insurance-actions';

export interface UserUpdateOptions {
  /** By user field; the host's validated form unless given. */
  userData?: FormValues;
  user?: UserRecord;
  /** Saves all values, even if none was changed. */
  force?: boolean;
  /** The waiting counter to raise, `transition` unless given. */
  awaitingState?: string;
  /** False leaves the insurance record alone, and shows nothing. */
  verifyInsurance?: boolean;
  /** False shows neither the toast nor the prompt to verify the insurance again. */
  showSuccessToast?: boolean;
}

export interface UserUpdateResult {
  success: true;
  /** A prompt is open that leads to another page, so the caller must stay. */
  willNavigate: boolean;
}

const INSURANCE_FORM: RouteRequest = { flow: 'account', page: 'InsurancePage', props: { mode: 'insuranceForm' } };

/** The policy holder's fields, as far as the values name them. */
function toPolicyHolder(values: FormValues): InsuranceData {
  const holder = {
    policy_holder_first_name: get<string>(values, 'first_name'),
    policy_holder_last_name: get<string>(values, 'last_name'),
    policy_holder_dob: formatBirthDate(get<UserRecord['dob']>(values, 'dob')),
  };
  return Object.fromEntries(Object.entries(holder).filter(([, value]) => value));
}

const isOwnPolicy = ({ relationship_to_patient }: InsuranceData) =>
  String(relationship_to_patient).toLowerCase() === 'self';

/** Saves a user's personal information, keeps their own insurance policy in step, and marks them as welcomed. */
export const UserActions = mixinFactory(
  'UserActions',
  ({ Parent }) =>
    class UserActions extends Parent {
      /** Outlasts a save that fails halfway, when the store may hold the new address already. */
      private hasMoved = false;

      /** Whom the actions work on. */
      getUser({ state, selectors }: Pick<ResolveArgs, 'state' | 'selectors'>): UserRecord | undefined {
        return selectors.getCurrentUser(state);
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const user = this.getUser(args);
        return {
          ...super.resolveState(args),
          user,
          address: selectors.getUserAddress(state, user),
          familyAccounts: selectors.getPracticePreferenceValue(state, 'family_accounts', false),
          healthRecord: selectors.getUserHealthRecord(state, user),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        // Only to have it at hand: a save that needs the document asks again, and tells of a failure.
        this.getHealthDocument(this.getState('healthRecord'), { awaitingState: false }).catch(() => {});
      }

      async updateUserAction(user: UserRecord | undefined, userData: FormValues): Promise<void> {
        const data = await this.ombrixAPI('updateUser', { user, userData });
        await this.getStore().multiDispatchUpdate({ data });
      }

      /** Never fails: whoever was not marked is welcomed again at the next sign-in. */
      async welcomeAction(userID: ID | undefined): Promise<void> {
        try {
          const { data } = await this.ombrixAPI('welcomeUser', { userID });
          await this.getStore().multiDispatchUpdate({ data });
        } catch (error) {
          console.warn('Nobody noted that the user was welcomed', getLoggableFacts(error));
        }
      }

      /** Sends nothing when nothing has changed. A failure has been shown when it rejects. */
      async updateUser(options: UserUpdateOptions = {}): Promise<UserUpdateResult> {
        const { user = this.getState('user'), force, awaitingState = 'transition' } = options;
        const values = options.userData ?? (await this.getFormData());
        const checksInsurance = isPatientUser(user) && options.verifyInsurance !== false;
        let affectsInsurance = false;
        const save = async (changes: FormValues) => {
          const zip = this.getStore(({ state, selectors }) => selectors.getUserAddress(state, user)?.zip);
          this.hasMoved ||= 'address' in changes && get(changes, 'address.zip') !== zip;
          await this.runAction({ name: 'updateUser', awaiting: awaitingState }, user, changes);
          affectsInsurance = checksInsurance && (await this.keepPolicyHolder(changes, user, awaitingState));
          affectsInsurance ||= this.hasMoved;
          this.hasMoved = false;
        };
        const isSaved = force ? await save(values).then(() => true) : await this.saveFormChanges(values, save);
        if (!isSaved || !checksInsurance || options.showSuccessToast === false)
          return { success: true, willNavigate: false };

        const takesInsurance = this.getStore(({ state, selectors }) => selectors.practiceAcceptsInsurance(state));
        const willNavigate = affectsInsurance && takesInsurance !== false;
        if (willNavigate) this.askToVerifyInsurance(values);
        else this.showToastSuccess(this.langTerm('successfully_updated_information'));
        return { success: true, willNavigate };
      }

      /** Writes a policy of the user's own anew where it names them otherwise than they are called now. */
      private async keepPolicyHolder(
        changes: FormValues,
        user: UserRecord | undefined,
        awaitingState: string,
      ): Promise<boolean> {
        // Of what the form has left alone, the answer to the save tells the newest.
        const person = { ...this.getStore(({ state, selectors }) => selectors.getStoredUser(state, user)), ...changes };
        if (!(await this.hasDeviatedFromInsuranceInfo(person, user, awaitingState))) return false;
        // Another phone may have made it somebody else's policy since it was read.
        if (!isOwnPolicy(await this.readInsurance(user, awaitingState, true))) return false;
        await this.updatePolicyHolder(person, user, awaitingState);
        return true;
      }

      /** Whether the user holds their own policy, and it names them otherwise than the values do. */
      async hasDeviatedFromInsuranceInfo(
        values: FormValues,
        user: UserRecord | undefined,
        awaitingState?: string,
      ): Promise<boolean> {
        const insurance = await this.readInsurance(user, awaitingState);
        if (!isOwnPolicy(insurance)) return false;
        return Object.entries(toPolicyHolder(values)).some(
          ([field, value]) => Object.hasOwn(insurance, field) && get(insurance, field) !== value,
        );
      }

      /** Not the state's record: the current user may change while a save is under way. */
      private getHealthRecordOf(user: UserRecord | undefined) {
        return this.getStore(({ state, selectors }) => selectors.getUserHealthRecord(state, user));
      }

      private async readInsurance(
        user: UserRecord | undefined,
        awaitingState: string | undefined,
        force = false,
      ): Promise<InsuranceData> {
        try {
          const record = this.getHealthRecordOf(user);
          return (await this.getHealthDocument(record, { awaitingState, force }))?.insurance ?? {};
        } catch (error) {
          this.showToastError(error);
          throw error;
        }
      }

      private async updatePolicyHolder(
        values: FormValues,
        user: UserRecord | undefined,
        awaitingState: string,
      ): Promise<void> {
        const insurance = { ...(await this.readInsurance(user, awaitingState)), ...toPolicyHolder(values) };
        await this.runAction(
          { name: 'updateInsuranceData', awaiting: awaitingState },
          {
            healthRecord: this.getHealthRecordOf(user),
            insuranceData: this.cleanupInsuranceData(insurance),
            practiceID: this.getStore(({ state, selectors }) => selectors.getCurrentPracticeID(state)),
            userID: user?.id,
            insuranceAgreement: this.getCurrentModeAgreement(),
          },
        );
      }

      private askToVerifyInsurance(values: FormValues): void {
        const name = get<string>(values, 'first_name') || this.getState('user')?.first_name || 'patient';
        this.showAlertModal({
          title: this.langTerm('insurance_changes_made_to_personal_information', { name }),
          message: this.langTerm('insurance_please_reverify_most_recent_changes', { name }),
          // Also for who has gone back during the save, and reads it on another page. Not for who is called away from it.
          onClose: ({ isRemoved }) => {
            if (isRemoved) return;
            this.runHandler(() => this.getNavigationService().navigateTo(INSURANCE_FORM));
          },
        });
      }
    },
  InsuranceActions,
);
