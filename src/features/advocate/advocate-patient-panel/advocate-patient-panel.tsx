import { createRef, type ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { getCurrentTimezone, getTZObjects, type TimeZone } from '#/core/dates/time-zones';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { InstanceOf } from '#/framework/component/types';
import type { TextTermKey } from '#/locales/terms';
import { AddressField } from '#/ui/fields/address/address-field';
import type { AddressPart } from '#/ui/fields/address/address-parts';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { DateField } from '#/ui/fields/date/date-field';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { makePlaceholderEmail } from '../new-account';
import { advocatePatientPanelStyles } from './advocate-patient-panel-styles';

const COLUMNS = 2;
const FOCUS_DELAY_MS = 10;
const ADDRESS_PARTS: AddressPart[] = ['line1', 'line2', 'city', 'state', 'zip', 'country'];

/** The zones in the order offered. Made once: asking the device about each takes its time. */
let timeZones: TimeZone[] | undefined;

export interface AdvocatePatientPanelProps extends PanelProps {
  /** How many of the two columns a field takes, by its name; a part of the address is "address.<part>". */
  colSpans?: Readonly<Record<string, number>>;
}

export type PatientFieldName =
  | 'first_name'
  | 'middle_name'
  | 'last_name'
  | 'dob'
  | 'gender'
  | 'prefix'
  | 'suffix'
  | 'timezone'
  | 'email'
  | '_create_without_email'
  | 'phone_home'
  | 'phone_cell'
  | 'phone_work'
  | 'address'
  | 'practice_id';

export interface PatientForm {
  first_name: string;
  last_name: string;
  dob: string;
  email: string;
  practice_id?: ID | null;
  _create_without_email?: boolean | null;
  address?: object | null;
}

export type PatientAccount = Omit<PatientForm, '_create_without_email'>;

/** Nobody where the practice knows a person like that already. */
export interface RegistrationAnswer {
  duplicate?: boolean;
  patient?: UserRecord;
}

/**
 * The base of the forms by which an advocate enters one patient after another. A form supplies `getFieldNames`,
 * `getTexts` and `sendPatient`.
 */
export const AdvocatePatientPanel = componentFactory(
  'AdvocatePatientPanel',
  ({ Parent }) =>
    class AdvocatePatientPanel extends Parent {
      declare readonly props: AdvocatePatientPanelProps;
      override styleSheet = advocatePatientPanelStyles;
      private readonly firstName = createRef<InstanceOf<typeof TextField>>();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const practiceIDs = selectors.getCurrentUser(state)?.practice_ids ?? [];
        return {
          ...super.resolveState(args),
          ...this.getState<{ emailDisabled: boolean }>({ emailDisabled: false }),
          currentPractice: selectors.getCurrentPractice(state),
          allPractices: selectors.getPractices(state),
          // As text, the list causes a redraw only when it differs.
          ownPracticeIDs: practiceIDs.join(),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.focusFirstName();
      }

      private focusFirstName(): void {
        this.delay(() => this.firstName.current?.focus(), FOCUS_DELAY_MS);
      }

      getFieldNames(): readonly PatientFieldName[] {
        return [];
      }

      getTexts(): { button: TextTermKey; doneTitle: TextTermKey; doneMessage: (patient: UserRecord) => string } {
        return { button: 'register_patient', doneTitle: 'success', doneMessage: () => '' };
      }

      async sendPatient(_account: PatientAccount): Promise<RegistrationAnswer> {
        return {};
      }

      /** Those for which the advocate works. */
      private getPractices() {
        const { allPractices, ownPracticeIDs } = this.getState();
        return allPractices.filter(({ id }) => ownPracticeIDs.split(',').some((own) => isSameID(own, id)));
      }

      getColSpan(name: string, usual: number): number {
        return this.props.colSpans?.[name] ?? usual;
      }

      onNoEmailCheckChange(emailDisabled: boolean | null): void {
        this.setState({ emailDisabled: Boolean(emailDisabled) });
      }

      onClearPress(): void {
        this.showConfirmModal({
          title: this.langTerm('are_you_sure'),
          message: this.langTerm('advocate_clear_form_alert_message'),
          onConfirm: this.clearForm,
        });
      }

      clearForm(): void {
        this.clearFormData();
        this.setFormData({ timezone: getCurrentTimezone().name });
        this.setState({ emailDisabled: false });
        this.focusFirstName();
      }

      async onRegister(): Promise<void> {
        const { _create_without_email, ...form } = await this.getFormData<PatientForm>();
        const practice_id = this.getPractices().length > 1 ? form.practice_id : this.getState('currentPractice')?.id;
        if (!practice_id) {
          this.showToastError(this.langTerm('practice_for_patient_is_required'));
          return;
        }
        const email = _create_without_email ? makePlaceholderEmail() : form.email;
        this.tellOutcome(await this.runAction('register', { ...form, practice_id, email }));
      }

      registerAction(account: PatientAccount): Promise<RegistrationAnswer> {
        return this.sendPatient(account);
      }

      private tellOutcome({ duplicate, patient }: RegistrationAnswer): void {
        if (duplicate) {
          this.showAlertModal({
            title: this.langTerm('advocate_duplicate_patient_title'),
            message: this.langTerm('advocate_duplicate_patient_message'),
          });
        } else if (patient) {
          const { doneTitle, doneMessage } = this.getTexts();
          this.showAlertModal({
            title: this.langTerm(doneTitle),
            message: doneMessage(patient),
            // The page may have been left during a slow registration.
            onClose: () => (this.canUpdateState() ? this.clearForm() : undefined),
          });
        }
      }

      private getOptionalCaption(term: TextTermKey): string {
        return `${this.langTerm(term)} ${this.langTerm('optional_with_parens')}`;
      }

      private renderEmailField(common: object): ReactNode {
        const { emailDisabled } = this.getState();
        const caption = this.langTerm('email');
        // What was typed is there again when the box is unticked.
        return [
          <EmailField key="email" {...common} caption={caption} validate="required,email" hidden={emailDisabled} />,
          emailDisabled && (
            <TextField
              key="noEmail"
              {...common}
              skipFormRegistration
              caption={caption}
              value={this.langTerm('no_email_address')}
              disabled
            />
          ),
        ];
      }

      private renderField(name: PatientFieldName): ReactNode {
        const common = { field: name, colSpan: this.getColSpan(name, COLUMNS) };
        const required = { ...common, validate: 'required' };
        switch (name) {
          case 'first_name':
            return <TextField {...required} key={name} ref={this.firstName} caption={this.langTerm(name)} />;
          case 'last_name':
            return <TextField {...required} key={name} caption={this.langTerm(name)} />;
          case 'middle_name':
          case 'prefix':
          case 'suffix':
            return <TextField {...common} key={name} caption={this.getOptionalCaption(name)} />;
          case 'dob':
            return (
              <DateField
                {...required}
                key={name}
                colSpan={this.getColSpan(name, 1)}
                caption={this.langTerm('date_of_birth')}
                allowFutureDate={false}
              />
            );
          case 'gender':
            return (
              <GenderField {...required} key={name} colSpan={this.getColSpan(name, 1)} caption={this.langTerm('sex')} />
            );
          case 'timezone':
            return (
              <SelectBoxField
                {...required}
                key={name}
                caption={this.langTerm('time_zone')}
                options={(timeZones ??= getTZObjects())}
                displayField="label"
                valueField="name"
                defaultValue={getCurrentTimezone().name}
              />
            );
          case 'email':
            return this.renderEmailField(common);
          case '_create_without_email':
            return (
              <CheckBoxField
                {...common}
                key={name}
                colSpan={this.getColSpan('create_without_email', COLUMNS)}
                caption={this.langTerm('create_patient_without_email_address_message')}
                onChange={this.onNoEmailCheckChange}
              />
            );
          case 'phone_home':
            return (
              <PhoneField {...common} key={name} caption={this.getOptionalCaption('home_phone')} validate="phone" />
            );
          case 'phone_cell':
            return (
              <PhoneField {...common} key={name} caption={this.getOptionalCaption('mobile_phone')} validate="phone" />
            );
          case 'phone_work':
            return (
              <PhoneField {...common} key={name} caption={this.getOptionalCaption('work_phone')} validate="phone" />
            );
          case 'address':
            return (
              <AddressField
                {...required}
                key={name}
                caption={this.langTerm('address')}
                forceMobileColumns
                childColSpans={Object.fromEntries(
                  ADDRESS_PARTS.map((part) => [part, this.getColSpan(`address.${part}`, COLUMNS)]),
                )}
              />
            );
          case 'practice_id':
            return this.getPractices().length > 1 ? (
              <SelectBoxField
                {...required}
                key={name}
                colSpan={this.getColSpan('practice', COLUMNS)}
                caption={this.langTerm('practice_for_patient')}
                options={this.getPractices()}
                displayField="name"
                valueField="id"
              />
            ) : null;
        }
      }

      override render(): ReactNode {
        return super.render(
          <ScrollView
            style={this.style('scroller')}
            contentContainerStyle={this.style('content')}
            keyboardShouldPersistTaps="handled"
          >
            <IconButton
              icon="trash"
              tooltip={this.langTerm('advocate_clear_form')}
              eventID="advocateClearForm"
              containerStyle={this.style('clear')}
              onPress={this.onClearPress}
            />
            <Form ref={this.setFormReference} columns={COLUMNS} forceMobileColumns>
              {this.getFieldNames().map((name) => this.renderField(name))}
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="advocateCreateUser"
                caption={this.langTerm(this.getTexts().button)}
                onPress={this.onRegister}
              />
            </NavigationButtons>
          </ScrollView>,
        );
      }
    },
  PanelBase,
);
