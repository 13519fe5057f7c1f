import { View } from 'react-native';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PRACTICE } from '#/devtools/fixtures/test-practices';
import { TEST_SPECIALTY } from '#/devtools/fixtures/test-specialty';
import { TEST_PATIENT, TEST_PATIENT_VALIDATED_INSURANCE, TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { PracticeRow } from '#/features/enrollment/practice-row/practice-row';
import { SpecialtyRow } from '#/features/enrollment/specialty-row/specialty-row';
import { CalendarRow } from '#/ui/fields/calendars/calendar-row/calendar-row';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { ProviderRow } from '#/ui/people/provider-row/provider-row';

/** Rows want an id. No stored record has one like this. */
const withID = <Sample extends object>(sample: Sample, position = 0) => ({ ...sample, id: `sample-${position}` });

const patient = withID(TEST_PATIENT);
const insuredPatient = withID(TEST_PATIENT_VALIDATED_INSURANCE);
const practice = withID(TEST_PRACTICE);
const specialty = { ...TEST_SPECIALTY, practices: TEST_SPECIALTY.practices.map(withID) };

export const renderRowsDemo: DemoRenderer = () => (
  <Stack>
    <View role="tree" aria-label="Rows that open">
      <CalendarRow caption="Date" />
      <SpecialtyRow specialty={specialty} />
    </View>
    <ProviderRow provider={TEST_PROVIDER} rightIcon="chevron-right" />
    <PatientRow patient={patient} rightIcon="chevron-right" />
    <PatientRow patient={patient} hideInsuranceStatus={false} />
    <PatientRow patient={insuredPatient} hideInsuranceStatus={false} />
    <PracticeRow practice={practice} />
    <PracticeRow practice={practice} disabled />
  </Stack>
);
