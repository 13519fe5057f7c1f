import { getCreatedPatient } from '#/api/routes/patient-routes';
import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import {
  AdvocatePatientPanel,
  type PatientAccount,
  type RegistrationAnswer,
} from '../advocate-patient-panel/advocate-patient-panel';

/** Registers a new patient with the practice. */
export const AdvocateAddPatientPanel = componentFactory(
  'AdvocateAddPatientPanel',
  ({ Parent }) =>
    class AdvocateAddPatientPanel extends Parent {
      /** Filed already, but for the address, which was refused or got lost. */
      private unfinished: { person: string; patient: UserRecord } | undefined;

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

      override async sendPatient(account: PatientAccount, person: string): Promise<RegistrationAnswer> {
        if (this.unfinished?.person === person) {
          const { patient } = this.unfinished;
          await this.ombrixAPI('updateUserAddress', { userID: patient.id, address: account.address });
          this.unfinished = undefined;
          return { patient };
        }
        try {
          const { duplicate, currentUser } = await this.ombrixAPI('advocateCreatePatient', { patient: account });
          return { duplicate, patient: currentUser };
        } catch (error) {
          const patient = getCreatedPatient(error);
          if (patient) this.unfinished = { person, patient };
          throw error;
        }
      }
    },
  AdvocatePatientPanel,
);
