import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getDateWithFormat } from '#/core/dates/dates';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import type { UserRecord } from '#/core/records/user';
import { DateField } from '#/ui/fields/date/date-field';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { PatientFiling } from '#/ui/people/patient-filing';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { selectUserFieldStyles } from './select-user-styles';

const ADULT_AGE = 18;

export interface NewPatient {
  first_name: string;
  last_name: string;
  dob: Dayjs | string;
  email: string;
}

/** Gets the same `filing` at each try to file the form's patient. */
export type NewPatientHandler = (patient: NewPatient, filing: PatientFiling) => Promise<UserRecord> | UserRecord;

export interface NewPatientFormProps extends BaseProps {
  /** Makes the patient and tells of a failure. The form stays filled when it fails. */
  onCreate: NewPatientHandler;
  onCreated: (patient: UserRecord) => unknown;
  onCancel: () => unknown;
}

/** Whether a whole date was given, and lies less than 18 years back. */
function isMinorsBirthday(dob: Dayjs | string | null): boolean {
  if (typeof dob === 'string' && dob.length !== 10) return false;
  return getDateWithFormat(dob).isAfter(dayjs().subtract(ADULT_AGE, 'year'));
}

/** What staff must know of a person to make a patient of them. */
export const NewPatientForm = componentFactory(
  'NewPatientForm',
  ({ Parent }) =>
    class NewPatientForm extends Parent {
      declare readonly props: NewPatientFormProps;
      override styleSheet = selectUserFieldStyles;
      private readonly filing = new PatientFiling();

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState({ isMinor: false, isCreating: false }),
          familyAccounts: selectors.getPracticePreferenceValue(state, 'family_accounts', false),
        };
      }

      onBirthdayChange(dob: Dayjs | string | null): void {
        this.setState({ isMinor: isMinorsBirthday(dob) });
      }

      async onCreatePress(): Promise<void> {
        const patient = await this.getFormData<NewPatient & object>();
        this.setState({ isCreating: true });
        try {
          const created = await this.props.onCreate(patient, this.filing);
          // Whoever has left the form meanwhile is choosing somebody else.
          if (this.canUpdateState()) this.props.onCreated(created);
        } finally {
          this.setState({ isCreating: false });
        }
      }

      override render(): ReactNode {
        const { isMinor, isCreating, familyAccounts } = this.getState();
        const isDependent = isMinor && familyAccounts;
        return (
          <View style={this.style('footer')}>
            <Form ref={this.setFormReference} skipFormRegistration fieldSpacing={this.styleProp('DEFAULT_PADDING') / 2}>
              <TextField
                field="first_name"
                name=""
                caption={this.langTerm('first_name')}
                testID="formFirstName"
                validate="required"
                autoFocus
              />
              <TextField
                field="last_name"
                name=""
                caption={this.langTerm('last_name')}
                testID="formLastName"
                validate="required"
              />
              <DateField
                field="dob"
                name=""
                caption={this.langTerm('date_of_birth')}
                testID="formDOB"
                validate={familyAccounts ? 'required' : `required,age(min:${ADULT_AGE})`}
                allowFutureDate={false}
                onChange={this.onBirthdayChange}
              />
              <TextField
                field="email"
                name=""
                caption={this.langTerm(isDependent ? 'guarantor_email' : 'email')}
                testID="formEmail"
                validate="required,email"
                keyboardType="email-address"
                autoCapitalize="none"
              />
            </Form>
            <Button
              eventID="createPatient"
              testID={isDependent ? 'createDependent' : 'createPatient'}
              caption={this.langTerm(isDependent ? 'create_dependent' : 'create_patient')}
              onPress={this.onCreatePress}
            />
            {!isCreating && (
              <Button
                type="link"
                testID="cancelCreate"
                caption={this.langTerm('cancel')}
                onPress={this.props.onCancel}
              />
            )}
          </View>
        );
      }
    },
);
