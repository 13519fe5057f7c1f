import type { ComponentBase } from '#/component/component-base';
import { dayjs } from '#/core/dates/dayjs';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_APPOINTMENT_PROVIDER } from '#/devtools/fixtures/test-visits';
import { PatientProfilePanel } from '#/wide-screen/workspace/patient-profile-panel/patient-profile-panel';

const PATIENT = {
  id: 'sample-patient',
  role: 'patient',
  first_name: 'Ann',
  last_name: 'Sample',
  full_name: 'Ann Sample',
  email: 'ann@example.test',
  gender: 'female',
  dob: '1984-11-02',
  vault_vault_id: 'sample-vault',
  vault_health_doc_id: 'sample-history',
};

const VISITS = [
  { id: 'sample-past-1', reason: 'Sore throat', age: 20 },
  { id: 'sample-past-2', reason: 'Rash on the arm', age: 90 },
];

const records = [
  {
    id: PATIENT.vault_health_doc_id,
    vaultID: PATIENT.vault_vault_id,
    document: {
      phh: { allergies_medications: [{ label: 'penicillin' }], conditions: [{ label: 'asthma' }] },
      confirmed_phh: { allergies_medications: [], conditions: [{ label: 'asthma' }] },
    },
  },
  ...VISITS.map(({ id, reason }) => ({
    id: `${id}-record`,
    vaultID: PATIENT.vault_vault_id,
    document: {
      reason: { name: 'reason', label: 'Reason for visit', response: reason },
      chart: [{ label: 'Assessment and plan', value: 'Rest, fluids, and a call if it gets worse.' }],
    },
  })),
];

const visits = VISITS.map(({ id, age }) => ({
  id,
  state: 'completed',
  patient_id: PATIENT.id,
  practice_id: 'sample-practice',
  preferred_physician_id: TEST_APPOINTMENT_PROVIDER.id,
  health_doc_id: `${id}-record`,
  created_at: dayjs().subtract(age, 'day').toISOString(),
  completed_at: dayjs().subtract(age, 'day').toISOString(),
}));

/** All that the panel shows comes from the store, and that of the demos has no patient. */
function loadSamplePatient(panel: ComponentBase | null): void {
  const visit_types = [{ id: 'sample-type', phi_require_chart_confirmation: true }];
  const session = { currentVisitTypeID: 'sample-type' };
  const health_record_enabled_items = ['allergies', 'conditions'];
  const staff = { id: 'sample-staff', role: 'physician', health_record_enabled_items };
  void panel?.getStore().multiDispatchUpdate({
    data: {
      users: [PATIENT, staff],
      visits,
      visit_types,
      phi: records,
      session: { ...session, masterUserID: staff.id, currentUserID: staff.id },
    },
  });
}

export const renderPatientProfileDemo: DemoRenderer = () => (
  <PatientProfilePanel ref={loadSamplePatient} patient={PATIENT} />
);
