import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { FormHandle } from '#/component/forms';
import type { ResolveArgs } from '#/component/store-binding';
import { getTZObjects, timezoneObjForUser } from '#/core/dates/time-zones';
import { formatBirthDate } from '#/core/domain/age';
import { isDependentUser, isProviderUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { get } from '#/core/utils/records';
import { toCamelCase } from '#/core/utils/text';
import type { TextTermKey } from '#/locales/terms';
import type { AddressPart, AddressSpans } from '#/ui/fields/address/address-parts';
import { type FieldsBuilder, FieldsHelper, type FieldsHelperProps } from '#/ui/fields/fields-helper';
import { Formable, type FormableProps } from '#/ui/fields/formable';
import type { FieldDefinitions, TypedFieldDefinition } from '#/ui/fields/typed-field-definition';
import { OwnAccount } from '../own-account';
import { personalInfoFormStyles } from './personal-info-form-styles';

const FIELD_SPAN = 2;

/** Its caption is the term of its name, unless it names another. */
type CaptionedField = TypedFieldDefinition & ({ name: TextTermKey } | { labelTerm: TextTermKey });

/** In `colSpans`, `full_name` and `email` show only when named, and a part of the address is "address.<part>". */
export interface PersonalInfoFormProps extends BaseProps, FieldsHelperProps, FormableProps {
  user: UserRecord;
  columns: number;
  /** A compact, read-only summary. */
  reviewState?: boolean;
  viewOnly?: boolean;
  disabled?: boolean;
  /** The host's `setFormReference`. There is no form while the address loads. */
  formRef?: (form: FormHandle | null) => void;
}

/** A user's personal information, with the fields that their role calls for. */
export const PersonalInfoForm = componentFactory(
  'PersonalInfoForm',
  ({ Parent }) =>
    class PersonalInfoForm extends Parent {
      declare readonly props: PersonalInfoFormProps;
      static defaultProps = { columns: 6 } satisfies Partial<PersonalInfoFormProps>;
      override styleSheet = personalInfoFormStyles;

      override resolveState(args: ResolveArgs) {
        const { user } = this.props;
        return { ...super.resolveState(args), user, address: args.selectors.getUserAddress(args.state, user) };
      }

      override componentMounted(): void {
        super.componentMounted();
        const addressID = this.props.user.address_id;
        if (addressID && !this.getState('address')) void this.runDataAction('getAddress', addressID);
      }

      override async loadFreshRecords(): Promise<void> {
        const isOwn = this.getStore(({ state, selectors }) =>
          selectors.getGuarantorAndDependents(state, selectors.getMasterUser(state)).some(this.isShownUser),
        );
        // What has been typed must not give way to what another device has changed in the same field.
        const isTyping = this.getReference('form') && this.hasFormDataChanged();
        if (isOwn && !isTyping) await super.loadFreshRecords();
      }

      private isShownUser({ id }: UserRecord): boolean {
        return id === this.props.user.id;
      }

      async getAddressAction(addressID: ID): Promise<void> {
        const { address } = await this.ombrixAPI('getAddress', { addressID });
        if (address) await this.getStore().multiDispatchUpdate({ data: { addresses: [address] } });
      }

      override setFormReference(form: FormHandle | null): void {
        super.setFormReference(form);
        this.props.formRef?.(form);
      }

      isReadOnly(): boolean {
        return Boolean(this.props.reviewState || this.props.viewOnly);
      }

      override formableGetColumnCount(): number {
        const { viewOnly, reviewState, columns } = this.props;
        if (viewOnly) return 1;
        return reviewState ? 2 : columns;
      }

      private getAddressSpans(): AddressSpans {
        const { reviewState } = this.props;
        const row = this.formableGetColumnCount();
        const hidesLine2 = reviewState || (this.isReadOnly() && !this.getState('address')?.line2);
        const span = (part: AddressPart, usual: number) => this.getColSpan(`address.${part}`, usual);
        return {
          line1: span('line1', row),
          line2: span('line2', hidesLine2 ? 0 : row),
          city: span('city', row),
          state: span('state', reviewState ? 1 : row),
          zip: span('zip', reviewState ? 1 : row),
          country: span('country', 0),
        };
      }

      override getFields(): readonly (CaptionedField | false)[] {
        const { user, address } = this.getState();
        const { reviewState } = this.props;
        const isDependent = isDependentUser(user);
        const optional = { columns: FIELD_SPAN };
        const required = { columns: FIELD_SPAN, required: true };
        return [
          { ...required, name: 'first_name' },
          (!this.isReadOnly() || Boolean(user.middle_name)) && { ...optional, name: 'middle_name' },
          { ...required, name: 'last_name' },
          { name: 'full_name', columns: 0, value: user.full_name_with_prefix || user.full_name },
          {
            name: 'address',
            kind: 'address',
            required: true,
            columns: this.formableGetColumnCount(),
            value: address,
            props: { validate: 'required', childColSpans: this.getAddressSpans(), forceMobileColumns: true },
          },
          !isDependent && {
            ...required,
            name: 'phone_cell',
            kind: 'phone',
            labelTerm: 'mobile_phone',
            props: { validate: 'required,phone' },
          },
          !isDependent && { name: 'email', columns: 0, required: true },
          {
            ...required,
            name: 'dob',
            kind: 'date',
            value: formatBirthDate(user.dob),
            props: { validate: `required,age(${isDependent ? 'max:17' : 'min:18'})`, allowFutureDate: false },
          },
          !reviewState && { ...required, name: 'gender', kind: 'gender', labelTerm: 'sex' },
          isProviderUser(user) && { ...optional, name: 'specialty' },
          !isDependent &&
            !reviewState && {
              ...required,
              name: 'timezone',
              kind: 'options',
              labelTerm: 'time_zone',
              testID: 'timeZoneSelect',
              props: {
                options: getTZObjects(user),
                valueField: 'name',
                // Where none is stored, that of the device is proposed, and saved with the rest.
                value: user.timezone || user.timezone_override ? timezoneObjForUser(user).name : undefined,
                defaultValue: timezoneObjForUser(user).name,
              },
            },
        ];
      }

      override _fieldsHelperFieldPropsMutator(definition: TypedFieldDefinition): TypedFieldDefinition {
        const { name = '' } = definition;
        definition.props = Object.assign(definition.props ?? {}, {
          disabled: this.props.disabled,
          viewOnly: this.isReadOnly(),
        });
        definition.value ??= get(this.getState('user'), name);
        definition.label ??= this.langTermExists(name) ? this.langTerm(name) : name;
        definition.testID ??= toCamelCase(name);
        definition.required ??= false;
        return super._fieldsHelperFieldPropsMutator(definition);
      }

      override _fieldsHelperMemoizeFields(build: FieldsBuilder): TypedFieldDefinition[] {
        const { user, address } = this.getState();
        const { fields, columns, reviewState, viewOnly, disabled } = this.props;
        const inputs: unknown[] = [user, address, fields, columns, reviewState, viewOnly, disabled];
        return this.memoizeWithCacheID('fields', (..._inputs) => build(), [...inputs, this.getCurrentLocale()]);
      }

      override formableGetFormFields(): FieldDefinitions {
        return this._getFields();
      }

      override render(): ReactNode {
        const { reviewState, style, testID } = this.props;
        const formProps = {
          forceMobileColumns: true,
          viewOnly: this.isReadOnly(),
          horizontalFieldSpacing: reviewState ? 0 : undefined,
        };
        return (
          <View style={this.style('container', style)} testID={testID}>
            {this._formableRender({ waiting: this.isWaiting('data'), formProps })}
          </View>
        );
      }
    },
  { mixins: [FieldsHelper, Formable, OwnAccount] },
);
