import { screen, userEvent } from '@testing-library/react-native';
import { renderWithModals } from '#/testing/render-with-modals';
import { NextPatientModal } from './next-patient-modal';

const doc = { id: 1, role: 'physician', email: 'doc@example.test' };
const seen = { id: 2, role: 'patient', email: 'ann@example.test', full_name: 'Ann Seen' };
const next = { id: 3, full_name: 'Bob Next' };
const session = { masterUserID: doc.id, currentUserID: doc.id, visit: { visitID: 7, patientID: seen.id } };
const state = { data: { users: [doc, seen], visits: [{ id: 7, patient_id: seen.id }], session } };

test.each([
  ['Start Next Visit', 'onStart', next],
  ['Return to Waiting Room', 'onReturn', next],
  ['Complete And Leave This Visit', 'onComplete', undefined],
])('"%s" tells %s, and the patient just seen is never offered', async (caption, handler, user) => {
  jest.useFakeTimers();
  const told = jest.fn();
  await renderWithModals(undefined, { state }).openModal(<NextPatientModal user={user} {...{ [handler]: told }} />);
  expect(screen.queryAllByText(/Ann Seen|Bob Next/).map(({ props }) => props.children)).toEqual(
    user ? ['Bob Next'] : [],
  );
  await userEvent.press(screen.getByText(caption));
  expect(told).toHaveBeenCalledWith(expect.objectContaining({ result: 1 }));
});
