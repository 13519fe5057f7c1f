import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { APIError } from '#/api/api-error';
import type { PrescriptionRecord } from '#/core/records/prescription';
import { pass } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { MedicationPanel } from '#/wide-screen/prescribing/medication-panel/medication-panel';
import { readMedication, readPrescription } from './prescription-form/form-start';
import { PrescriptionForm } from './prescription-form/prescription-form';
import { PrescriptionFragment } from './prescription-fragment/prescription-fragment';

const HERE = { id: 501, dosespot_pharmacy_id: 77, name: 'Alder', active: true };
const ELSEWHERE = { id: 502, dosespot_pharmacy_id: 78, name: 'Birch', active: true };
const VISITS = [7, 8].map((id) => ({
  id,
  state: 'completed',
  patient_id: 2,
  practice_id: 1,
  health_doc_id: `doc${id}`,
}));
const LOST = new Error('No answer');
const REFUSED = new APIError('Not now', { response: { status: 422 } });

const IBUPROFEN: PrescriptionRecord = {
  id: 31,
  status: 'Entered',
  drug_name: 'Ibuprofen',
  strength: '600 mg',
  quantity: 20,
  dispense_unit: 'Tablet(s)',
  days_supply: 10,
  refills: 0,
  instructions: 'One with each meal.',
  pharmacy: HERE,
};
const ENTRY = { id: 31, medication_name: 'Ibuprofen', frequency: '(bid) Twice a day', dose: 1 };

/** The server's side of it: what it holds, and how its next answers fail. */
function createServer(stored: PrescriptionRecord[] = []) {
  const app = createStandInApplication();
  const server = {
    stored,
    document: { prescriptions: [] as object[] },
    failures: new Map<string, (Error | undefined)[]>(),
  };
  const api = app.api.ombrixAPI;
  const answer = <Answer,>(route: string, work: () => Answer) => {
    const failure = server.failures.get(route)?.shift();
    if (failure === REFUSED) throw failure;
    const result = work();
    if (failure) throw failure;
    return result;
  };
  const lists = () => {
    const [savedPrescription, submittedPrescription] = ['Entered', 'eRxSent'].map((status) =>
      server.stored
        .filter((one) => one.status === status)
        .map((one) => ({ ...one, status: status === 'Entered' ? 'saved' : 'submitted' })),
    ) as [PrescriptionRecord[], PrescriptionRecord[]];
    const savedPrescriptionIDs = savedPrescription.map(({ id }) => id);
    return {
      pharmacies: [],
      visit: { prescription: { savedPrescription, submittedPrescription, savedPrescriptionIDs } },
    };
  };
  const list = jest.spyOn(api, 'getPrescriptionsByVisitID').mockImplementation(async () => answer('list', lists));
  const create = jest.spyOn(api, 'createPrescription').mockImplementation(async ({ prescription }) =>
    answer('create', () => {
      const { strength, dispense, directionsToPatient } = prescription;
      const id = 40 + server.stored.length;
      const written = { ...IBUPROFEN, id, strength, quantity: dispense, instructions: directionsToPatient };
      server.stored = [...server.stored, written];
      return { entered_dosespot_prescription_ids: [id] };
    }),
  );
  const save = jest.spyOn(api, 'savePrescription').mockImplementation(async () => answer('save', () => ({})));
  const send = jest.spyOn(api, 'sendPrescription').mockImplementation(async () =>
    answer('send', () => {
      server.stored = server.stored.map((one) => ({ ...one, status: one.strength === 'odd' ? 'Error' : 'eRxSent' }));
      return lists();
    }),
  );
  jest.spyOn(api, 'doseSpotFavoritesQuickSearch').mockResolvedValue([]);
  jest.spyOn(api, 'doseSpotSearchMedications').mockResolvedValue([{ name: 'Ibuprofen' }]);
  jest.spyOn(api, 'doseSpotGetMedicationStrength').mockResolvedValue(['400 mg', '600 mg']);
  const select = jest
    .spyOn(api, 'doseSpotSelectMedication')
    .mockImplementation(async ({ strength }) =>
      answer('select', () => ({ name: 'Ibuprofen', lexi_gen_product_id: `id of ${strength}`, dispense_unit_id: '26' })),
    );
  jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockImplementation(async () => server.document as never);
  const keep = jest.spyOn(app.api.zemloxAPI, 'updatePHIDocument').mockImplementation(async () => {
    return answer('keep', () => ({}));
  });
  return { app, server, list, create, save, send, select, keep };
}

type Server = ReturnType<typeof createServer>;

async function show(element: ReactElement, { app, server }: Server, selectedPrescriptionID: number | null = null) {
  const saved = server.stored.map((one) => ({ ...one, status: 'saved' }));
  const prescription = { savedPrescription: saved, selectedPrescriptionID };
  const visit = { visitID: 7, patientID: 2, pharmacy: HERE, prescription };
  const phi = [{ id: 'doc7', vaultID: 'vault' }];
  const view = renderWithModals(element, { app, state: { data: { visits: VISITS, phi, session: { visit } } } });
  await pass(500);
  return view;
}

async function choose(caption: string, option: string | RegExp) {
  fireEvent.press(screen.getByRole('combobox', { name: caption }));
  await pass(100);
  fireEvent.press(screen.getByText(option));
  await pass(500);
}

async function type(caption: string, text: string) {
  const field = screen.getByLabelText(caption);
  fireEvent(field, 'focus');
  fireEvent.changeText(field, text);
  await pass(500);
}

async function press(name: string) {
  fireEvent.press(screen.getByRole('button', { name }));
  await pass(1000);
}

const valueOf = (caption: string) => screen.getByLabelText(caption).props.value;

async function writeIbuprofen() {
  await type('Name', 'ibu');
  fireEvent.press(screen.getByText('Ibuprofen'));
  await pass(500);
  await choose('Strength', '400 mg');
  await choose('Frequency', /Twice a day/);
  await type('Dose', '1');
  await type('Duration (Days Supply)', '10');
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('a medication goes out with the identifiers of the strength that is shown, or not at all', async () => {
  const server = createServer();
  const onCreated = jest.fn();
  await show(<PrescriptionForm medicationMode onPrescriptionCreated={onCreated} />, server);
  await writeIbuprofen();
  server.server.failures.set('select', [LOST, LOST]);
  await choose('Strength', '600 mg');
  await press('Save');
  expect(server.create).not.toHaveBeenCalled();
  expect(server.app.toasts).toMatchObject([{ type: 'error', message: 'No answer' }]);

  const save = screen.getByRole('button', { name: 'Save' });
  fireEvent.press(save);
  fireEvent.press(save);
  await pass(1000);
  const prescription = { strength: '600 mg', lexi_gen_product_id: 'id of 600 mg', dispense: '20', pharmacyID: 77 };
  expect(server.create.mock.calls).toMatchObject([[{ visitID: 7, prescription }]]);
  expect(onCreated).toHaveBeenCalledTimes(1);
});

test.each([
  ['is kept when the strength is known later', 'Teaspoon', [], 'Teaspoon'],
  [
    "that was chosen for a strength has to be chosen again for one whose unit isn't the same",
    'Teaspoon',
    ['600 mg'],
    '',
  ],
  ['that nobody has chosen follows the strength', null, ['600 mg'], 'Milliliter'],
])('a unit %s', async (_name, chosen, laterStrengths, shown) => {
  const server = createServer();
  const units: Record<string, string> = { '400 mg': '26', '600 mg': '15' };
  let answer = () => {};
  server.select.mockImplementation(async ({ strength }) => {
    await new Promise<void>((resolve) => (answer = resolve));
    return { name: 'Ibuprofen', dispense_unit_id: units[String(strength)] };
  });
  const settle = async () => {
    await act(async () => answer());
    await pass(500);
  };
  await show(<PrescriptionForm medicationMode />, server);
  await type('Name', 'ibu');
  fireEvent.press(screen.getByText('Ibuprofen'));
  await pass(500);
  await choose('Strength', '400 mg');
  if (chosen) await choose('Unit', chosen);
  await settle();
  for (const strength of laterStrengths) {
    await choose('Strength', strength);
    await settle();
  }
  expect(screen.getByRole('combobox', { name: 'Unit' }).props.accessibilityValue?.text ?? '').toBe(shown);
});

test.each([
  ['BID', null],
  ['(bid) twice a day', null],
  ['(bid) Twice a day', '(bid) Twice a day'],
])('the frequency "%s" of a favourite or a record counts as %s', (frequency, expected) => {
  const found = [
    readMedication({ name: 'Ibuprofen', frequency }),
    readPrescription({ ...IBUPROFEN, days_supply: null }, { ...ENTRY, frequency }),
  ];
  expect(found.map((start) => start.frequency)).toEqual([expected, expected]);
});

test('a name that no medication has is told of, until another is typed', async () => {
  const server = createServer();
  await show(<PrescriptionForm medicationMode />, server);
  jest.spyOn(server.app.api.ombrixAPI, 'doseSpotSearchMedications').mockResolvedValueOnce([]);
  await type('Name', 'ibx');
  expect(screen.getByText('No medications found.')).toBeOnTheScreen();
  await type('Name', 'ibu');
  expect(screen.queryByText('No medications found.')).toBeNull();
});

test('what the provider typed is never worked out anew', async () => {
  await show(<PrescriptionForm medicationMode />, createServer());
  await writeIbuprofen();
  await type('Directions to patient', 'One with each meal.');
  await choose('Frequency', /As needed/);
  await type('Dispense', '12');
  await type('Duration (Days Supply)', '5');
  expect([valueOf('Dispense'), valueOf('Directions to patient')]).toEqual(['12', 'One with each meal.']);
});

test.each([
  ['Duration (Days Supply)', '', 'Enter the duration'],
  ['Duration (Days Supply)', '2.5', 'Duration (Days Supply) must be a whole number'],
  ['Dose', '1,5', 'Dose must be a number'],
  ['Dose', '0', 'Dose must be a number'],
  ['Refills', '-5', 'Refills must be a whole number'],
])('%s "%s" is named, and nothing is sent', async (caption, text, complaint) => {
  const { app, create, ...server } = createServer();
  await show(<PrescriptionForm medicationMode />, { app, create, ...server });
  await writeIbuprofen();
  await type(caption, text);
  await press('Save');
  expect(app.toasts.at(-1)?.message).toContain(complaint);
  expect(create).not.toHaveBeenCalled();
});

test('a reopened medication shows exactly what was saved, and then what is typed and follows from it', async () => {
  const server = createServer([IBUPROFEN]);
  server.server.document.prescriptions = [ENTRY];
  const { updateStore } = await show(<PrescriptionForm medicationMode />, server, 31);
  expect(['Dose', 'Dispense', 'Directions to patient'].map(valueOf)).toEqual(['1', '20', 'One with each meal.']);
  await type('Dose', '0.5');
  const document = { prescriptions: [{ ...ENTRY, dose: 4 }] };
  await updateStore({ data: { phi: [{ id: 'doc7', vaultID: 'vault', document }] } });
  await pass(500);
  const directions = 'Use 0.5 Tablets twice a day.';
  expect(['Dose', 'Dispense', 'Directions to patient'].map(valueOf)).toEqual(['0.5', '10', directions]);
  await press('Save');
  const prescription = { id: 31, dose: '0.5', quantity: '10', directionsToPatient: directions };
  expect(server.save.mock.calls).toMatchObject([[{ prescription }]]);
});

test('the directions of a favourite follow another dose, as those that were typed in the form do not', async () => {
  const server = createServer();
  const favourite = {
    name: 'Ibuprofen',
    strength: '600 mg',
    frequency: '(bid) Twice a day',
    dose: 1,
    days_supply: 30,
    dispense: 60,
    dispense_unit_id: 26,
    refills: 0,
    instructions: 'Take 1 tablet by mouth twice a day',
    is_dme: false,
  };
  jest.spyOn(server.app.api.ombrixAPI, 'doseSpotFavoritesQuickSearch').mockResolvedValue([favourite]);
  await show(<PrescriptionForm medicationMode />, server);
  await press('Favorite medications');
  fireEvent.press(screen.getByText('Ibuprofen 600 mg'));
  await pass(500);
  expect(valueOf('Directions to patient')).toBe(favourite.instructions);
  await type('Dose', '2');
  expect(valueOf('Directions to patient')).toBe('Use 2 Tablets twice a day.');
  await type('Directions to patient', 'Two in the morning, two at night');
  await type('Dose', '3');
  expect(valueOf('Directions to patient')).toBe('Two in the morning, two at night');
});

test('nothing can be entered while a prescription is saved, and again after a failure', async () => {
  const server = createServer();
  await show(<PrescriptionForm medicationMode />, server);
  await writeIbuprofen();
  let refuse = () => {};
  server.create.mockReturnValueOnce(new Promise((_resolve, reject) => (refuse = () => reject(REFUSED))));
  await press('Save');
  expect(screen.getByLabelText('Dose')).toBeDisabled();
  await act(async () => refuse());
  await pass(500);
  expect(screen.getByLabelText('Dose')).toBeEnabled();
});

test.each([
  ['is current', {}, ['Ibuprofen', '(bid) Twice a day', '1']],
  ['names the former drug', { medication_name: 'Cetirizine' }, ['Ibuprofen 600 mg', '(bid) Twice a day', '1']],
  ['has the former dose', { dose: 2 }, ['Ibuprofen', null, null]],
])('an entry of the document that %s', (_name, change, expected) => {
  const record = { ...IBUPROFEN, drug_name: 'Ibuprofen 600 mg' };
  const { medicationName, frequency, dose } = readPrescription(record, { ...ENTRY, ...change });
  expect([medicationName, frequency, dose]).toEqual(expected);
});

test('without its entry in the document a medication is filled from its record, and can be saved and deleted', async () => {
  const server = createServer([{ ...IBUPROFEN, pharmacy: ELSEWHERE }]);
  await show(<PrescriptionForm medicationMode hidePharmacy />, server, 31);
  expect([valueOf('Name'), valueOf('Dispense')]).toEqual(['Ibuprofen', '20']);
  screen.getByText('Birch');
  screen.getByRole('button', { name: 'Delete' });
  await type('Refills', '2');
  await press('Save');
  expect(server.save.mock.calls).toMatchObject([[{ prescription: { refills: '2', dispense: '20' } }]]);
});

test('a change that would undo one from another device says so first', async () => {
  const server = createServer([IBUPROFEN]);
  await show(<PrescriptionForm medicationMode />, server, 31);
  await type('Refills', '2');
  server.server.stored = [{ ...IBUPROFEN, quantity: 60 }];
  await press('Save');
  expect(server.app.toasts).toMatchObject([
    { message: expect.stringContaining('Ibuprofen 600 mg, Dispense 60, Refill 0') },
  ]);
  expect(server.save).not.toHaveBeenCalled();
  await press('Save');
  expect(server.save).toHaveBeenCalledTimes(1);
});

test('a prescription that another device has deleted is gone', async () => {
  const server = createServer([IBUPROFEN]);
  const gone = new APIError('Prescription not found', { response: { status: 404 } });
  jest.spyOn(server.app.api.ombrixAPI, 'deletePrescription').mockRejectedValue(gone);
  await show(<PrescriptionForm medicationMode />, server, 31);
  server.server.stored = [];
  await press('Delete');
  await press('Yes');
  expect(server.app.toasts).toMatchObject([{ type: 'success', message: 'Medication deleted successfully!' }]);
});

test('a prescription whose answer was lost is written once, with what was corrected since', async () => {
  const server = createServer();
  const onCreated = jest.fn();
  await show(<PrescriptionForm medicationMode onPrescriptionCreated={onCreated} />, server);
  await writeIbuprofen();
  server.server.failures.set('create', [LOST]).set('list', [LOST, LOST, LOST]);
  await press('Save');
  await type('Directions to patient', 'One with each meal.');
  await press('Save');
  expect(onCreated).not.toHaveBeenCalled();
  await press('Save');
  expect(onCreated).toHaveBeenCalledTimes(1);
  expect(server.create).toHaveBeenCalledTimes(1);
  const prescription = { id: 40, quantity: '20', directionsToPatient: 'One with each meal.' };
  expect(server.save.mock.calls).toMatchObject([[{ prescription }]]);
});

test('a prescription whose answer was lost, and which another device has sent on, is not written again', async () => {
  const server = createServer();
  const onCreated = jest.fn();
  await show(<PrescriptionForm medicationMode onPrescriptionCreated={onCreated} />, server);
  await writeIbuprofen();
  await choose('Frequency', /As needed/);
  await type('Duration (Days Supply)', '');
  await type('Dispense', '20');
  server.server.failures.set('create', [LOST]).set('list', [LOST, LOST]);
  await press('Save');
  // Nor does every server name what it was not given.
  server.server.stored = server.server.stored.map((one) => ({ ...one, status: 'eRxSent', days_supply: undefined }));
  await press('Save');
  expect([onCreated, server.create].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('a slow save loads nothing once another visit has taken the session, whose own load it would outdate', async () => {
  const server = createServer();
  const { updateStore } = await show(<PrescriptionForm medicationMode />, server);
  await writeIbuprofen();
  let arrive = () => {};
  server.create.mockReturnValueOnce(new Promise((resolve) => (arrive = () => resolve({}))));
  await press('Save');
  await updateStore({ data: { session: { visit: { visitID: 8 } } } });
  await act(async () => arrive());
  await pass(500);
  expect(server.list).not.toHaveBeenCalled();
});

test('a later failure does not undo a prescription, and is told apart', async () => {
  const server = createServer();
  const onCreated = jest.fn();
  await show(<PrescriptionForm medicationMode onPrescriptionCreated={onCreated} />, server);
  await writeIbuprofen();
  server.server.failures.set('list', [LOST]).set('keep', [LOST]);
  await press('Save');
  expect(onCreated).toHaveBeenCalledTimes(1);
  expect(server.app.toasts.map(({ type, message }) => `${type}: ${message}`)).toEqual([
    'success: Medication saved successfully!',
    'error: Medication was saved, but its frequency and dose were not: No answer',
  ]);
  expect(server.app.store.getState().data.session.visit.prescription.loadFailure).toBe('No answer');
});

describe('submitting', () => {
  const ODD = { ...IBUPROFEN, id: 32, strength: 'odd', pharmacy: ELSEWHERE };

  async function submit(server: Server) {
    await show(<MedicationPanel />, server);
    await press('Submit All');
    const rows = screen.getAllByText(/Ibuprofen|Birch|Alder/).map(({ props }) => props.children);
    await press('Yes');
    return rows;
  }

  test('names the other pharmacy before, and afterwards what was not sent', async () => {
    const server = createServer([IBUPROFEN, ODD]);
    expect(await submit(server)).toEqual(['Ibuprofen 600 mg', 'Ibuprofen odd', 'Birch']);
    expect(server.app.toasts).toMatchObject([{ type: 'error', message: 'Not sent to the pharmacy: Ibuprofen odd' }]);
  });

  test('no longer says that something was not sent once it is', async () => {
    const server = createServer([IBUPROFEN]);
    server.send.mockImplementationOnce(() => server.app.api.ombrixAPI.getPrescriptionsByVisitID({} as never) as never);
    await submit(server);
    expect(server.app.toasts).toMatchObject([{ message: 'Not sent to the pharmacy: Ibuprofen 600 mg' }]);
    await press('Submit All');
    await press('Yes');
    expect(server.app.toasts).toEqual([]);
  });

  test('nor once the same drug was prescribed anew, on a page that was opened since', async () => {
    const server = createServer([ODD]);
    await submit(server);
    expect(server.app.toasts).toHaveLength(1);
    screen.unmount();
    server.server.stored = [{ ...IBUPROFEN, id: 33 }];
    await submit(server);
    expect(server.app.toasts).toEqual([]);
  });

  test('a refusal that comes after the page was left names the patient', async () => {
    const server = createServer([IBUPROFEN]);
    const { updateStore } = await show(<MedicationPanel />, server);
    await updateStore({ data: { visits: [{ id: 7, patient_data: { full_name: 'Ann Archer' } }] } });
    let refuse = () => {};
    server.send.mockReturnValueOnce(new Promise((_resolve, reject) => (refuse = () => reject(REFUSED))));
    await press('Submit All');
    await press('Yes');
    screen.unmount();
    refuse();
    await pass(500);
    expect(server.app.toasts).toMatchObject([{ message: 'Ann Archer: Not now' }]);
  });

  test('asks again about what another device has changed meanwhile, and then sends that', async () => {
    const server = createServer([IBUPROFEN]);
    const changeElsewhere = (quantity: number) => (server.server.stored = [{ ...IBUPROFEN, quantity }]);
    await show(<MedicationPanel />, server);
    changeElsewhere(60);
    await press('Submit All');
    screen.getByText('Dispense 60, Refill 0');
    screen.getByText('One with each meal.');
    changeElsewhere(120);
    await press('Yes');
    expect(server.send).not.toHaveBeenCalled();
    screen.getByText(/changed on another device/);
    screen.getByText('Dispense 120, Refill 0');
    await press('Yes');
    expect(server.send).toHaveBeenCalledTimes(1);
  });

  test('asks again about what was changed while the phone slept on the answer', async () => {
    const server = createServer([IBUPROFEN]);
    await show(<MedicationPanel />, server);
    await press('Submit All');
    const answerAtOnce =
      server.list.getMockImplementation() as typeof server.app.api.ombrixAPI.getPrescriptionsByVisitID;
    server.list.mockImplementationOnce(async (visit) => {
      const answer = await answerAtOnce(visit);
      jest.setSystemTime(Date.now() + 3 * 3600_000);
      server.server.stored = [{ ...IBUPROFEN, quantity: 120 }];
      return answer;
    });
    await press('Yes');
    expect(server.send).not.toHaveBeenCalled();
    screen.getByText('Dispense 120, Refill 0');
  });

  test('sends what was confirmed, and of its own visit, when another has taken the session meanwhile', async () => {
    const server = createServer([IBUPROFEN]);
    const { updateStore } = await show(<MedicationPanel />, server);
    await press('Submit All');
    await updateStore({ data: { session: { visit: { visitID: 8 } } } });
    server.list.mockClear();
    await press('Yes');
    expect(server.list.mock.calls.map(([{ visitID }]) => visitID)).toEqual([7]);
    expect(server.send.mock.calls).toMatchObject([[{ visitID: 7, prescriptionIDs: [31] }]]);
  });

  const AFTERWARDS = [undefined, undefined, LOST];

  test.each([
    ['the answer is lost', IBUPROFEN, { send: [LOST] }, []],
    ['the lists fail', IBUPROFEN, { list: AFTERWARDS }, ['The prescriptions have been sent.']],
    ['the lists fail after nothing was sent', ODD, { list: AFTERWARDS }, ['Not sent to the pharmacy: Ibuprofen odd']],
    ['it is refused', IBUPROFEN, { send: [REFUSED] }, ['Not now']],
  ])('%s', async (_name, prescription, failures, toasts) => {
    const server = createServer([prescription]);
    for (const [route, errors] of Object.entries(failures)) server.server.failures.set(route, [...errors]);
    await submit(server);
    expect(server.app.toasts.map(({ message }) => message)).toEqual(toasts);
    expect(server.send).toHaveBeenCalledTimes(1);
  });
});

test('a failed load can be tried again, and a late answer never reaches the next visit', async () => {
  const server = createServer([IBUPROFEN]);
  const { updateStore } = await show(<PrescriptionFragment />, server);
  const prescription = { loadFailure: 'Out of reach' };
  await updateStore({ data: { session: { visit: { prescription } } } });
  await pass(500);
  screen.getByText('Out of reach');
  let arrive = () => {};
  server.list.mockImplementationOnce(({ visitID }) => {
    expect(visitID).toBe(7);
    return new Promise((resolve) => {
      const submittedPrescription = [{ ...IBUPROFEN, id: 99, status: 'submitted' }];
      const lists = { savedPrescription: [], submittedPrescription, savedPrescriptionIDs: [] };
      arrive = () => resolve({ pharmacies: [], visit: { prescription: lists } });
    });
  });
  await press('Try Again');
  await updateStore({ data: { session: { visit: { visitID: 8 } } } });
  await act(async () => arrive());
  await pass(500);
  expect(server.app.store.getState().data.session.visit.prescription.submittedPrescription).toEqual({});
});
