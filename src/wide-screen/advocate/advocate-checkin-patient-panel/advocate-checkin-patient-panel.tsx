import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import {
  AdvocatePatientPanel,
  type PatientAccount,
  type RegistrationAnswer,
} from '#/features/advocate/advocate-patient-panel/advocate-patient-panel';
import { makeInitialPassword } from '#/features/advocate/new-account';

/** Checks a patient in at the current practice, with fewer questions. */
export const AdvocateCheckInPatientPanel = componentFactory(
  'AdvocateCheckInPatientPanel',
  ({ Parent }) =>
    class AdvocateCheckInPatientPanel extends Parent {
      override getFieldNames() {
        return [
          ...(['first_name', 'middle_name', 'last_name', 'dob', 'gender', 'email'] as const),
          ...(['_create_without_email', 'timezone', 'practice_id'] as const),
        ];
      }

      override getTexts() {
        return {
          button: 'checkin_patient',
          doneTitle: 'advocate_patient_checked_in_alert_title',
          doneMessage: ({ first_name, last_name }: UserRecord) =>
            this.langTerm('advocate_patient_checked_in_alert_message', { first_name, last_name, mobile: true }),
        } as const;
      }

      override sendPatient(account: PatientAccount): Promise<RegistrationAnswer> {
        return this.ombrixAPI('advocateCheckInPatient', {
          patient: { ...account, password: makeInitialPassword(), ref: 'advocate_app' },
          practiceID: this.getState('currentPractice')?.id,
        });
      }
    },
  AdvocatePatientPanel,
);
