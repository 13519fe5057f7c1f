import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { TradingPartner } from '#/api/routes/insurance-routes';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { markErrorShown } from '#/component/shown-errors';
import type { ResolveArgs } from '#/component/store-binding';
import type { EligibilityOutcome } from '#/core/domain/eligibility';
import { isDependentUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { get, isFilled, isRecord } from '#/core/utils/records';
import { prettify } from '#/core/utils/text';
import { escapeValidatorValue } from '#/core/validation/specification';
import type { StyleValue } from '#/framework/theme/style';
import type { InsuranceType } from '#/store/selectors/insurance';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { toText } from '#/ui/fields/field/caption';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { type FieldsBuilder, FieldsHelper, type FieldsHelperProps } from '#/ui/fields/fields-helper';
import { Formable, type FormableOptions, type FormableProps } from '#/ui/fields/formable';
import type { FieldDefinitions, TypedFieldDefinition } from '#/ui/fields/typed-field-definition';
import { InsuranceActions } from '#/ui/people/insurance-actions';
import { InsuranceValidationStatus } from '#/ui/people/insurance-validation-status/insurance-validation-status';
import { findPatientRecord } from '#/ui/people/patient-insurance';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import {
  completePolicy,
  getPolicyPartner,
  getTradingPartnerInsuranceMode,
  isOwnPolicy,
  isTradingPartnerManual,
  readFieldSet,
  toPartnerFields,
  typedInPartner,
} from '../policy';
import { insuranceFormStyles } from './insurance-form-styles';

const ALL_FIELDS = 0xff;
/** The bit of the fields about a policy holder who is not the patient. */
const OTHER_HOLDER = 2;
/** Until the fields that the chosen insurer brings have been drawn. */
const FIELDS_DRAWN_MS = 20;

const CLEARED_HOLDER = {
  policy_holder_first_name: undefined,
  policy_holder_last_name: undefined,
  policy_holder_dob: undefined,
};

export interface InsuranceFormProps extends BaseProps, FieldsHelperProps, FormableProps {
  /** The insured person; the patient of the visit, else the current user, unless given. */
  user?: UserRecord | null;
  /** Whose rules hold; the current practice unless given. */
  practiceID?: ID | null;
  /** Read-only, with everything that is known of the policy holder. */
  reviewState?: boolean;
  viewOnly?: boolean;
  disabled?: boolean;
  /** False asks for a policy also where the patient has declined insurance before. Choosing an insurer takes that back. */
  disallowNoInsurance?: boolean;
  hideVerificationStatus?: boolean;
  insuranceDescriptionContainerStyle?: StyleValue;
  insuranceDescriptionStyle?: StyleValue;
}

interface PolicyState {
  /** The policy as far as it has been entered; nothing until it is loaded. */
  insuranceData: InsuranceData | undefined;
  loadFailure: string | undefined;
  selectedTradingPartner: TradingPartner | undefined;
  /** Follows from that insurer. */
  insuranceMode: InsuranceType | undefined;
}

const isPartner = (value: unknown): value is TradingPartner => isRecord(value) && 'label' in value;

const choosePartner = (selectedTradingPartner: TradingPartner | undefined) => ({
  selectedTradingPartner,
  insuranceMode: getTradingPartnerInsuranceMode(selectedTradingPartner),
});

/** A text that was typed but not chosen from the list names no insurer. */
const requireChoice: FieldProps['onValidate'] = (validator, value, options) =>
  validator(isPartner(value) ? value : null, 'validate', options);

const toLowerCaseValue = (option: unknown) =>
  String(isRecord(option) ? (option.value ?? option.label) : option).toLowerCase();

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

/** Takes or shows a patient's policy. The chosen insurer decides what the practice asks for, and what it has accepted. */
export const InsuranceForm = componentFactory(
  'InsuranceForm',
  ({ Parent }) =>
    class InsuranceForm extends Parent {
      declare readonly props: InsuranceFormProps;
      override styleSheet = insuranceFormStyles;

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

      /** The company's options for what was typed. The field tells of a failure. */
      async insuranceCompanyFieldFetchTradingPartners(search: string): Promise<TradingPartner[]> {
        const found = await this.findTradingPartners(this.getState('practiceID'), search);
        const isOffered = search.trim() !== '' && this.getState('practiceAcceptsManualInsurance');
        return isOffered ? [typedInPartner(prettify(search.trim(), true)), ...found] : found;
      }

      insuranceCompanyFieldFormatSelectedOptionCaption(partner: unknown): string {
        return isPartner(partner) ? partner.label : '';
      }

      insuranceCompanyFieldFormatOptionCaption(partner: unknown): string {
        if (!isPartner(partner)) return '';
        const { label: name } = partner;
        return isTradingPartnerManual(partner) ? this.langTerm('insurer_not_on_file', { name }) : name;
      }

      insuranceCompanyFieldOnChange(partner: unknown): void {
        const choice = choosePartner(isPartner(partner) ? partner : undefined);
        // The other agreement takes the place of the one that was accepted.
        if (choice.insuranceMode !== this.getState('insuranceMode')) this.setFormData({ accept_agreement: false });
        this.setState(choice);
        if (choice.selectedTradingPartner) this.delay(this.updateStoredFormData, FIELDS_DRAWN_MS, 'insurer');
      }

      onNoInsuranceFieldChange(value: unknown): void {
        this.setState(({ insuranceData }) => ({ insuranceData: { ...insuranceData, no_insurance: Boolean(value) } }));
        this.updateStoredFormData();
      }

      onRelationshipFieldChange(value: unknown): void {
        const relationship_to_patient = toText(value) || undefined;
        this.setState(({ insuranceData }) => ({
          insuranceData: { ...insuranceData, ...CLEARED_HOLDER, relationship_to_patient },
        }));
        this.setFormData(Object.fromEntries(Object.keys(CLEARED_HOLDER).map((name) => [name, null])));
      }

      getInsuranceCompanyFieldDefinition(columns: number | undefined): TypedFieldDefinition {
        return {
          name: 'trading_partner',
          kind: AutoCompleteField,
          labelTerm: 'insurance_form_field_caption_trading_partner_id',
          required: true,
          columns,
          testID: 'insuranceCompany',
          props: {
            defaultValue: this.getState('selectedTradingPartner'),
            minSearchLength: this.isViewOnly() ? undefined : 0,
            fetchOptions: this.insuranceCompanyFieldFetchTradingPartners,
            displayField: this.insuranceCompanyFieldFormatOptionCaption,
            selectedOptionFormatter: this.insuranceCompanyFieldFormatSelectedOptionCaption,
            onChange: this.insuranceCompanyFieldOnChange,
            onValidate: requireChoice,
          },
        };
      }

      getAgreementCheckboxFieldDefinition(agreement: string, columns: number | undefined): TypedFieldDefinition {
        return {
          name: 'accept_agreement',
          kind: 'checkbox',
          value: false,
          columns,
          testID: 'acceptAgreement',
          props: {
            validate: `required(message:${escapeValidatorValue(this.langTerm('must_accept_insurance_agreement'))})`,
            children: <VerbiageView verbiage={agreement} autoHeight bodyStyle={this.styleProp('AGREEMENT_RULES')} />,
          },
        };
      }

      /** For a host that lets the patient decline insurance: it adds this to the form's `fields`. */
      getNoInsuranceCheckboxFieldDefinition(): TypedFieldDefinition {
        const { insuranceUser, insuranceData } = this.getState();
        return {
          name: 'no_insurance',
          kind: 'checkbox',
          label: this.langTerm('dont_have_insurance', { fullName: insuranceUser?.full_name ?? '' }),
          value: Boolean(insuranceData?.no_insurance),
          required: false,
          columns: this.formableGetColumnCount(),
          testID: 'noInsurance',
          props: { onChange: this.onNoInsuranceFieldChange },
        };
      }

      private getFieldSet(): TypedFieldDefinition[] {
        const { insuranceMode, manualInsuranceFields, supportedInsuranceFields } = this.getState();
        if (!insuranceMode) return [];
        return this.memoize(
          readFieldSet,
          insuranceMode === 'manual' ? manualInsuranceFields : supportedInsuranceFields,
        );
      }

      private isDeclined(): boolean {
        return Boolean(this.getState('insuranceData')?.no_insurance) && this.props.disallowNoInsurance !== false;
      }

      override getFields(): FieldDefinitions {
        if (this.isDeclined()) return [];
        const agreement = !this.isViewOnly() && this.getCurrentModeAgreement();
        const columns = this.formableGetColumnCount();
        return [
          this.getInsuranceCompanyFieldDefinition(columns),
          ...this.getFieldSet(),
          agreement ? this.getAgreementCheckboxFieldDefinition(agreement, columns) : null,
        ];
      }

      override _fieldsHelperMemoizeFields(build: FieldsBuilder): TypedFieldDefinition[] {
        const { fields, fieldProps, colSpans } = this.props;
        const { insuranceUser, insuranceData, insuranceMode, selectedTradingPartner } = this.getState();
        const inputs: unknown[] = [
          [fields, fieldProps, colSpans, this.isViewOnly(), this.formableGetColumnCount(), this.isDeclined()],
          [insuranceUser?.full_name, insuranceData, insuranceMode, selectedTradingPartner],
          [this.getFieldSet(), this.getCurrentModeAgreement(), this.getCurrentLocale()],
        ].flat();
        return this.memoizeWithCacheID('fields', (..._inputs) => build(), inputs);
      }

      /** The value is only where a field starts: handed back as `value` it would undo what is typed meanwhile. */
      private getStartValue({ name = '', value }: TypedFieldDefinition): unknown {
        const policy = this.getState('insuranceData');
        const former = this.isViewOnly() ? get(policy?.old_insurance, name) : undefined;
        return [get(policy, name), former, value].find(isFilled);
      }

      override _fieldsHelperFieldPropsMutator(definition: TypedFieldDefinition): TypedFieldDefinition {
        const { name = '' } = definition;
        const props: Record<string, unknown> = { ...definition.props, viewOnly: this.isViewOnly() };
        if (!['trading_partner', 'accept_agreement', 'no_insurance'].includes(name)) {
          props.defaultValue = this.getStartValue(definition);
          props.onBlur = this.updateStoredFormData;
          delete definition.value;
        }
        if (name === 'relationship_to_patient') {
          props.defaultValue = toText(props.defaultValue).toLowerCase() || undefined;
          props.valueField = toLowerCaseValue;
          props.onChange = this.onRelationshipFieldChange;
        }
        if (name === 'policy_holder_dob') {
          definition.kind = 'date';
          props.allowFutureDate = false;
        }
        const caption = `insurance_form_field_caption_${name}`;
        if (this.langTermExists(caption)) definition.label = this.langTerm(caption);
        Object.assign(definition, { props });
        return super._fieldsHelperFieldPropsMutator(definition);
      }

      override formableGetFormFields(): FieldDefinitions {
        return this._getFields();
      }

      override formableGetColumnCount(): number {
        return this.props.columns ?? 1;
      }

      override formableGetFormFieldMask(): number {
        const first = this.getFieldSet().find(({ name }) => name === 'relationship_to_patient');
        const relationship_to_patient = first && String(this.getStartValue(first));
        const hidesHolder = !this.props.reviewState && isOwnPolicy({ relationship_to_patient });
        return hidesHolder ? ALL_FIELDS - OTHER_HOLDER : ALL_FIELDS;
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
        await this.runNamedAction('updateInsuranceData', {
          healthRecord: this.getHealthRecord(),
          insuranceData,
          practiceID,
          userID: isDependentUser(insuranceUser) ? masterUserID : insuranceUser?.id,
          insuranceAgreement: this.getCurrentModeAgreement(),
        });
        this.setState({ insuranceData });
      }

      /** Asks the insurer, where the practice wants that. False takes the policy as it is, for who can't complete it. */
      async validateInsuranceData(wantsCompleteForm = true): Promise<EligibilityOutcome> {
        this.requirePolicy();
        if (wantsCompleteForm) await this.validateFormData();
        const { insuranceUser: user, practiceID, requiresValidatedInsurance, validateInsurance } = this.getState();
        if (!validateInsurance) return { success: true };
        return this.runNamedAction('checkInsuranceEligibility', {
          insuranceData: this.readPolicy(),
          user,
          practiceID,
          requiresValidatedInsurance,
        });
      }

      hasPolicy(): boolean {
        const { selectedTradingPartner, insuranceData } = this.getState();
        return Boolean(selectedTradingPartner && !insuranceData?.no_insurance);
      }

      getCurrentModeDescription(): string {
        const { insuranceMode, insuranceData, ...texts } = this.getState();
        if (!insuranceMode || insuranceData?.no_insurance)
          return texts.insuranceInstructions || this.langTerm('we_understand_every_policy_different');
        return insuranceMode === 'manual' ? texts.manualInsuranceDescription : texts.supportedInsuranceDescription;
      }

      override formableRenderHeader(): ReactNode {
        const description = !this.isViewOnly() && this.getCurrentModeDescription();
        if (!description) return null;
        const { insuranceDescriptionContainerStyle, insuranceDescriptionStyle } = this.props;
        return (
          <View style={this.style('descriptionContainer', insuranceDescriptionContainerStyle)}>
            <VerbiageView
              verbiage={description}
              autoHeight
              bodyStyle={this.styleProp('DESCRIPTION_RULES')}
              style={insuranceDescriptionStyle}
            />
          </View>
        );
      }

      override formableRenderForm(options: FormableOptions): ReactNode {
        const { loadFailure, insuranceData } = this.getState();
        if (loadFailure) return <LoadFailure alone message={loadFailure} onRetry={this.loadPolicy} />;
        return super.formableRenderForm({ ...options, waiting: !insuranceData });
      }

      override formableRenderFooter(): ReactNode {
        const { hideVerificationStatus, reviewState } = this.props;
        if (hideVerificationStatus || reviewState || !this.hasPolicy()) return null;
        return (
          <View style={this.style('statusContainer')}>
            <InsuranceValidationStatus user={this.getState('insuranceUser')} />
          </View>
        );
      }

      override render(): ReactNode {
        const { style, testID } = this.props;
        return (
          <View style={this.style('container', style)} testID={testID}>
            {this._formableRender({ formProps: { forceMobileColumns: true, viewOnly: this.isViewOnly() } })}
          </View>
        );
      }
    },
  { mixins: [FieldsHelper, Formable, InsuranceActions] },
);
