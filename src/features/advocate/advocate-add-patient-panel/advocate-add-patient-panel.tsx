import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import { PatientFiling } from '#/ui/people/patient-filing';
import {
  AdvocatePatientPanel,
  type PatientAccount,
  type RegistrationAnswer,
} from '../advocate-patient-panel/advocate-patient-panel';
import { makeInitialPassword } from '../new-account';

/** Registers a new patient with the practice. */
export const AdvocateAddPatientPanel = componentFactory(
  'AdvocateAddPatientPanel',
  ({ Parent }) =>
    class AdvocateAddPatientPanel extends Parent {
      private filing = new PatientFiling();

      override getFieldNames() {
        return [
          ...(['first_name', 'middle_name', 'last_name', 'dob', 'gender', 'prefix', 'suffix', 'timezone'] as const),
          ...(['email', '_create_without_email', 'phone_home', 'phone_cell', 'phone_work', 'address'] as const),
          'practice_id' as const,
        ];
      }

      override getTexts() {
        return {
          button: 'register_patient',
          doneTitle: 'advocate_patient_added_alert_title',
          doneMessage: ({ first_name, last_name }: UserRecord) =>
            this.langTerm('advocate_patient_added_alert_message', { first_name, last_name, mobile: true }),
        } as const;
      }

      override async sendPatient(account: PatientAccount): Promise<RegistrationAnswer> {
        const patient = await this.filing.file(this, account, async () => {
          const request = { patient: { ...account, password: makeInitialPassword() } };
          return (await this.ombrixAPI('advocateCreatePatient', request)).currentUser;
        });
        return { duplicate: !patient, patient };
      }

      override clearForm(): void {
        super.clearForm();
        this.filing = new PatientFiling();
      }
    },
  AdvocatePatientPanel,
);
