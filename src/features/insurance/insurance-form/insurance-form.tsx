import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { TradingPartner } from '#/api/routes/insurance-routes';
import { componentFactory } from '#/component/component-factory';
import { ALL_FIELDS } from '#/core/domain/questions';
import { listOf } from '#/core/utils/lists';
import { get, isFilled, isRecord } from '#/core/utils/records';
import { prettify, toText } from '#/core/utils/text';
import { escapeValidatorValue } from '#/core/validation/specification';
import { findTerm } from '#/locales/terms';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import type { FieldsBuilder } from '#/ui/fields/fields-helper';
import type { FormableOptions } from '#/ui/fields/formable';
import type { FieldDefinitions, TypedFieldDefinition } from '#/ui/fields/typed-field-definition';
import { InsuranceValidationStatus } from '#/ui/people/insurance-validation-status/insurance-validation-status';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { isListed, isOwnPolicy, isTradingPartnerManual, readFieldSet, typedInPartner } from '../policy';
import { insuranceFormStyles } from './insurance-form-styles';
import { choosePartner, isPartner, PolicyLayer } from './policy-layer';

/** The bit of the fields about a policy holder who is not the patient. */
const OTHER_HOLDER = 2;
/** Until the fields that the chosen insurer brings have been drawn. */
const FIELDS_DRAWN_MS = 20;

const CLEARED_HOLDER = {
  policy_holder_first_name: undefined,
  policy_holder_last_name: undefined,
  policy_holder_dob: undefined,
};

/** A text that was typed but not chosen from the list names no insurer. */
const requireChoice: FieldProps['onValidate'] = (validator, value, options) =>
  validator(isPartner(value) ? value : null, 'validate', options);

const toLowerCaseValue = (option: unknown) =>
  String(isRecord(option) ? (option.value ?? option.label) : option).toLowerCase();

/** Takes or shows a patient's policy. The chosen insurer decides what the practice asks for, and what it has accepted. */
export const InsuranceForm = componentFactory(
  'InsuranceForm',
  ({ Parent }) =>
    class InsuranceForm extends Parent {
      override styleSheet = insuranceFormStyles;

      /** The company's options for what was typed. The field tells of a failure. */
      async insuranceCompanyFieldFetchTradingPartners(search: string): Promise<TradingPartner[]> {
        const name = search.trim();
        const found = await this.findTradingPartners(this.getState('practiceID'), name);
        const isOffered = name !== '' && this.getState('practiceAcceptsManualInsurance') && !isListed(name, found);
        return isOffered ? [typedInPartner(prettify(name, true)), ...found] : found;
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

      /** The practice lists the relations in English, and they are stored so. */
      private nameRelation(relation: unknown): unknown {
        if (typeof relation !== 'string') return relation;
        const term = `relation_${relation.toLowerCase().replace(/\W+/g, '_')}`;
        return { value: relation, label: findTerm(this.getCurrentLocale(), term) ?? relation };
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
          definition.options = listOf(definition.options).map(this.nameRelation);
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
        const disabled = this.isWaiting('updateInsuranceData', 'checkInsuranceEligibility');
        return (
          <View style={this.style('container', style)} testID={testID}>
            {this._formableRender({ formProps: { forceMobileColumns: true, viewOnly: this.isViewOnly(), disabled } })}
          </View>
        );
      }
    },
  PolicyLayer,
);
