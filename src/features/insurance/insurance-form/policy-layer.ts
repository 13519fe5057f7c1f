import type { TradingPartner } from '#/api/routes/insurance-routes';
import { componentFactory } from '#/component/component-factory';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import type { EligibilityOutcome } from '#/core/domain/eligibility';
import { isDependentUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import { isRecord } from '#/core/utils/records';
import type { InsuranceType } from '#/store/selectors/insurance';
import { FieldsHelper } from '#/ui/fields/fields-helper';
import { Formable } from '#/ui/fields/formable';
import { INSURANCE_CHANGED, InsuranceActions } from '#/ui/people/insurance-actions';
import { findPatientRecord } from '#/ui/people/patient-insurance';
import {
  completePolicy,
  getPolicyPartner,
  getTradingPartnerInsuranceMode,
  isTradingPartnerManual,
  toPartnerFields,
} from '../policy';
import type { InsuranceFormProps } from './insurance-form-props';

interface PolicyState {
  /** The policy as far as it has been entered; nothing until it is loaded. */
  insuranceData: InsuranceData | undefined;
  loadFailure: string | undefined;
  selectedTradingPartner: TradingPartner | undefined;
  /** Follows from that insurer. */
  insuranceMode: InsuranceType | undefined;
}

export const isPartner = (value: unknown): value is TradingPartner => isRecord(value) && 'label' in value;

export const choosePartner = (selectedTradingPartner: TradingPartner | undefined) => ({
  selectedTradingPartner,
  insuranceMode: getTradingPartnerInsuranceMode(selectedTradingPartner),
});

function resolvePracticeRules({ state, selectors }: ResolveArgs, practiceID: ID | null) {
  const preference = (name: string) =>
    selectors.getPracticePreferenceValue<unknown>(state, name, undefined, practiceID);
  const text = (name: string) => selectors.getPracticeVerbiageValue(state, name, '', practiceID);
  const requiresValidatedInsurance = Boolean(preference('require_validated_insurance'));
  return {
    requiresValidatedInsurance,
    validateInsurance: requiresValidatedInsurance || Boolean(preference('validate_insurance')),
    practiceAcceptsManualInsurance: !requiresValidatedInsurance && Boolean(preference('accept_manual_insurance')),
    manualInsuranceFields: preference('manual_insurance_fields'),
    supportedInsuranceFields: preference('supported_insurance_fields'),
    manualInsuranceAgreement: text('manual_insurance_agreement'),
    supportedInsuranceAgreement: text('supported_insurance_agreement'),
    manualInsuranceDescription: text('manual_insurance_description'),
    supportedInsuranceDescription: text('supported_insurance_description'),
    insuranceInstructions: text('insurance_instructions'),
  };
}

/** The lower layer of `InsuranceForm`: the policy as it is loaded, entered, saved and checked. */
export const PolicyLayer = componentFactory(
  'InsurancePolicyLayer',
  ({ Parent }) =>
    class PolicyLayer extends Parent {
      declare readonly props: InsuranceFormProps;
      private savedPolicy?: InsuranceData;
      /** What the form was filled from. */
      private loadedPolicy?: InsuranceData;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const practiceID = this.props.practiceID ?? selectors.getCurrentPracticeID(state);
        const own = this.getState<PolicyState>({
          insuranceData: undefined,
          loadFailure: undefined,
          selectedTradingPartner: undefined,
          insuranceMode: undefined,
        });
        return {
          ...super.resolveState(args),
          ...own,
          ...resolvePracticeRules(args, practiceID),
          practiceID,
          masterUserID: selectors.getMasterUserID(state),
          insuranceUser:
            this.props.user ??
            selectors.getCurrentVisitPatient(state) ??
            selectors.getSelectedUser(state) ??
            selectors.getCurrentUser(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.loadPolicy();
      }

      private getHealthRecord() {
        return findPatientRecord({ app: this.getApp(), store: this.getStore() }, this.getState('insuranceUser')?.id);
      }

      async loadPolicy(): Promise<void> {
        const user = this.getState('insuranceUser');
        this.setState({ loadFailure: undefined });
        try {
          const stored = await this.waitOn('data', () =>
            this.loadInsuranceDataAction({ healthRecord: this.getHealthRecord(), user }),
          );
          this.loadedPolicy = stored;
          const partner = getPolicyPartner(stored);
          const isAccepted =
            this.isViewOnly() || !isTradingPartnerManual(partner) || this.getState('practiceAcceptsManualInsurance');
          this.setState({
            insuranceData: this.cleanupInsuranceData({ ...stored }),
            ...choosePartner(isAccepted ? partner : undefined),
          });
        } catch (error) {
          this.setState({ loadFailure: this.getErrorMessage(error) });
        }
      }

      /** The policy as the fields stand. */
      private readPolicy(): InsuranceData {
        const { insuranceData, insuranceUser } = this.getState();
        const { trading_partner, accept_agreement, ...entered } = this.getFormData<
          InsuranceData & { trading_partner?: unknown; accept_agreement?: unknown }
        >(false);
        const policy = { ...insuranceData, ...entered };
        if (isPartner(trading_partner)) {
          // Of the stored insurer only the name is known here. The rest stays as it was chosen.
          if (trading_partner.id !== policy.trading_partner_id) Object.assign(policy, toPartnerFields(trading_partner));
          if (this.props.disallowNoInsurance === false) policy.no_insurance = false;
        }
        return completePolicy(policy, insuranceUser);
      }

      updateStoredFormData(): void {
        if (!this.getReference('form')) return;
        this.setState({ insuranceData: this.cleanupInsuranceData(this.readPolicy()) });
      }

      /** The fields take their values only as they are drawn first. */
      private showNewestPolicy(): void {
        this.savedPolicy = undefined;
        this.setState({ insuranceData: undefined }, this.loadPolicy);
      }

      /** Before there is a form, there is nothing to send. The patient reads why. */
      private requirePolicy(): void {
        const { loadFailure, insuranceData } = this.getState();
        if (loadFailure) this.showToastError(loadFailure);
        if (!insuranceData) throw markErrorShown(new Error('The policy has not been loaded'));
      }

      async saveInsuranceData(): Promise<void> {
        this.requirePolicy();
        await this.validateFormData();
        const { insuranceUser, masterUserID, practiceID } = this.getState();
        const insuranceData = this.cleanupInsuranceData(this.readPolicy());
        const update = {
          healthRecord: this.getHealthRecord(),
          insuranceData,
          practiceID,
          userID: isDependentUser(insuranceUser) ? masterUserID : insuranceUser?.id,
          insuranceAgreement: this.getCurrentModeAgreement(),
        };
        const seen = { insurance: this.savedPolicy ?? this.loadedPolicy };
        try {
          await this.runNamedAction('updateInsuranceData', update, { seen });
        } catch (error) {
          if (this.errorIsType(INSURANCE_CHANGED, error)) this.showNewestPolicy();
          throw error;
        }
        this.savedPolicy = insuranceData;
        this.setState({ insuranceData });
      }

      /**
       * Asks the insurer, where the practice wants that, about what was saved last. False takes a policy as it was
       * loaded, for who can't complete it.
       */
      async validateInsuranceData(wantsCompleteForm = true): Promise<EligibilityOutcome> {
        this.requirePolicy();
        if (wantsCompleteForm && !this.savedPolicy) await this.validateFormData();
        const { insuranceUser: user, practiceID, requiresValidatedInsurance, validateInsurance } = this.getState();
        if (!validateInsurance) return { success: true };
        return this.runNamedAction('checkInsuranceEligibility', {
          insuranceData: this.savedPolicy ?? this.readPolicy(),
          user,
          practiceID,
          requiresValidatedInsurance,
        });
      }

      hasPolicy(): boolean {
        const { selectedTradingPartner, insuranceData } = this.getState();
        return Boolean(selectedTradingPartner && !insuranceData?.no_insurance);
      }
    },
  { mixins: [FieldsHelper, Formable, InsuranceActions] },
);
