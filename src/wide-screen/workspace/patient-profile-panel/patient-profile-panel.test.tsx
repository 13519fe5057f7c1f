import { act, fireEvent, screen } from '@testing-library/react-native';
import { type ReactElement, useState } from 'react';
import type { HealthDocument } from '#/core/records/health-record';
import { pass } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { VisitHistoryPanel } from '../visit-history-panel/visit-history-panel';
import { findChangedSections, isHistoryEmpty } from './acknowledged-history';
import { PatientProfilePanel } from './patient-profile-panel';

const DOC = { id: 1, role: 'physician', email: 'doc@example.test', health_record_enabled_items: ['allergies'] };
const patient = (id: number, vault_health_doc_id: string) => ({
  id,
  role: 'patient',
  email: `${id}@example.test`,
  vault_health_doc_id,
  vault_vault_id: 'vault',
});
const [ANN, BOB] = [patient(2, 'history'), patient(3, 'history of Bob')];
const VISITS = [7, 8].map((id) => ({
  id,
  state: 'completed',
  patient_id: ANN.id,
  practice_id: 1,
  health_doc_id: `doc${id}`,
  completed_at: `2026-01-0${id}T10:00:00Z`,
}));
const answer = (response: string) => ({ name: 'reason', label: 'Reason', response });
const HISTORY = { allergies_general: ['none'], allergies_medications: [{ label: 'penicillin' }] };

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

async function show(element: ReactElement, history: HealthDocument | undefined) {
  const app = createStandInApplication();
  const documents: Record<string, HealthDocument | undefined> = {
    history,
    'history of Bob': { confirmed_phh: {} },
    doc7: { reason: answer('The present one') },
    doc8: { reason: answer('The past one') },
  };
  const phi = Object.entries(documents).flatMap(([id, document]) =>
    document ? { id, vaultID: 'vault', document } : [],
  );
  const keep = jest.spyOn(app.api.zemloxAPI, 'updatePHIDocument').mockResolvedValue({});
  jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockImplementation(async (_, record) => {
    const document = documents[record?.id ?? ''];
    if (!document) throw new Error('The vault is closed');
    return document as never;
  });
  jest.spyOn(app.api.ombrixAPI, 'getVisits').mockResolvedValue({ visits: [] } as never);
  jest.spyOn(app.api.ombrixAPI, 'getPrescriptionsByVisitID').mockImplementation(async ({ visitID }) => {
    const submittedPrescription = [{ id: 31, status: 'submitted', drug_name: `Drug of ${visitID}` }];
    const lists = { savedPrescription: [], submittedPrescription, savedPrescriptionIDs: [] };
    return { pharmacies: [], visit: { prescription: lists } };
  });
  const session = {
    masterUserID: DOC.id,
    currentUserID: DOC.id,
    currentVisitTypeID: 4,
    visit: { visitID: 7, patientID: ANN.id, questions: [answer('The present one')] },
  };
  const visit_types = [{ id: 4, phi_require_chart_confirmation: true }];
  const { updateStore } = renderWithModals(element, {
    app,
    state: { data: { users: [DOC, ANN, BOB], visits: VISITS, visit_types, phi, session } },
  });
  await pass(1000);
  return { app, keep, updateStore };
}

test.each<[string, HealthDocument, string[]]>([
  ['a new item', { phh: HISTORY, confirmed_phh: { ...HISTORY, allergies_medications: [] } }, ['allergies_medications']],
  ['a removed one', { phh: {}, confirmed_phh: HISTORY }, ['allergies_general', 'allergies_medications']],
  [
    'another field of the same item',
    { phh: HISTORY, confirmed_phh: { allergies_medications: [{ label: 'penicillin', id: 1 }] } },
    [],
  ],
  ['medications', { phh: { medications: ['iron'] }, confirmed_phh: { medications: [] } }, []],
  ['a section that is new', { phh: HISTORY, confirmed_phh: {} }, []],
])('%s', (_name, document, sections) => {
  expect(findChangedSections(document)).toEqual(sections);
});

test('a history is empty when it says that there is nothing', () => {
  expect([{}, undefined, { a: ['none'], b: [] }, HISTORY].map(isHistoryEmpty)).toEqual([true, true, true, false]);
});

test('a past visit shows its own answers and prescriptions, and leaves those of the session alone', async () => {
  const { app } = await show(<VisitHistoryPanel visit={VISITS[1]} />, {});
  screen.getByText('The past one');
  screen.getByText('Drug of 8');
  expect(screen.queryByText('The present one')).toBeNull();
  expect(app.store.getState().data.session.visit.prescription.submittedPrescription).toEqual({});
});

test("without a visit of its own the panel follows the session's", async () => {
  const { updateStore } = await show(<VisitHistoryPanel />, {});
  screen.getByText('Drug of 7');
  await updateStore({ data: { session: { visit: { visitID: 8 } } } });
  await pass(1000);
  screen.getByText('Drug of 8');
  expect(screen.queryByText('Drug of 7')).toBeNull();
});

test('changes are acknowledged with three fields and nothing else', async () => {
  const { keep } = await show(<PatientProfilePanel patient={ANN} />, {
    phh: HISTORY,
    confirmed_phh: { allergies_medications: [] },
  });
  expect(keep).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole('button', { name: 'Acknowledge Health Record Changes' }));
  await pass(1000);
  screen.getByText('Medication Allergies');
  fireEvent.press(screen.getByRole('button', { name: 'Yes' }));
  await pass(1000);
  expect(keep.mock.calls.map(([, , change]) => change)).toEqual([
    { confirmed_at: expect.any(String), confirmed_by_physician_id: DOC.id, confirmed_phh: HISTORY },
  ]);
});

test('what was asked about one patient is never written for the next', async () => {
  let turnToBob = () => {};
  function Host() {
    const [patient, setPatient] = useState(ANN);
    turnToBob = () => setPatient(BOB);
    return <PatientProfilePanel patient={patient} />;
  }
  const { keep } = await show(<Host />, { phh: HISTORY, confirmed_phh: { allergies_medications: [] } });
  fireEvent.press(screen.getByRole('button', { name: 'Acknowledge Health Record Changes' }));
  await pass(1000);
  act(() => turnToBob());
  await pass(1000);
  fireEvent.press(screen.getByRole('button', { name: 'Yes' }));
  await pass(1000);
  expect(keep.mock.calls.map(([, record]) => record?.id)).toEqual(['history']);
});

test('a section opens in place of the list, and Back unfolds the health records again', async () => {
  await show(<PatientProfilePanel patient={ANN} />, { phh: HISTORY, confirmed_phh: HISTORY });
  fireEvent.press(screen.getByTestId('healthRecords'));
  await pass(500);
  fireEvent.press(screen.getByText('General Allergies'));
  await pass(500);
  expect(screen.queryByTestId('visitHistory')).toBeNull();
  fireEvent.press(screen.getByTestId('panelBack'));
  await pass(500);
  screen.getByText('General Allergies');
  fireEvent.press(screen.getByTestId('visitHistory'));
  await pass(500);
  screen.getByText('The past one');
  expect(screen.queryByText('General Allergies')).toBeNull();
});

test.each([
  ['could not be loaded does not pass for an empty one', ANN, 'The vault is closed'],
  ['was never begun is not waited for', patient(4, ''), /has not completed/],
])('a history that %s', async (_case, person, text) => {
  await show(<PatientProfilePanel patient={person} />, undefined);
  fireEvent.press(screen.getByTestId('healthRecords'));
  await pass(500);
  screen.getByText(text);
  expect(screen.getAllByText(/The vault is closed|has not completed/)).toHaveLength(1);
});
