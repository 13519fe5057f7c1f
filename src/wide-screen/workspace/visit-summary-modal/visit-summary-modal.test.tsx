import { screen, userEvent } from '@testing-library/react-native';
import type { StoreDataPayload } from '#/store/data-store';
import { renderWithModals } from '#/testing/render-with-modals';
import { VisitSummaryModal } from './visit-summary-modal';

const doc = { id: 1, role: 'physician', email: 'doc@example.test', payment_method_enabled: true };
const ann = { id: 2, role: 'patient', email: 'ann@example.test', card: { id: 5 } };
const visit = { id: 7, state: 'completed', patient_id: ann.id, preferred_physician_id: doc.id, visit_type_id: 3 };

beforeEach(() => jest.useFakeTimers());

async function open(data: StoreDataPayload) {
  const session = { masterUserID: doc.id, currentUserID: doc.id, visit: { visitID: visit.id, patientID: ann.id } };
  const handlers = { onComplete: jest.fn(), onReturn: jest.fn() };
  const state = { data: { users: [doc, ann], visits: [visit], visit_types: [{ id: 3 }], session, ...data } };
  await renderWithModals(undefined, { state }).openModal(<VisitSummaryModal {...handlers} />);
  return handlers;
}

test('an untouched visit shows what is outstanding, and with nobody waiting leads back', async () => {
  const { onComplete, onReturn } = await open({});
  for (const status of ['0 attachments', 'Not Signed', '0 Ready', 'Not Charged']) screen.getByText(status);
  await userEvent.press(screen.getByText('Return to Waiting Room'));
  expect([onReturn.mock.calls.length, onComplete.mock.calls.length]).toEqual([1, 0]);
});

test('a finished one shows what is done, and leads on to a waiting patient', async () => {
  const done = { ...visit, signed_at: '2026-01-01T10:00:00Z', has_been_paid: true, attachments: [{}] };
  const { onComplete } = await open({ visits: [done, { id: 8, state: 'submitted', patient_data: { id: 4 } }] });
  for (const status of ['1 attachment', 'Signed', 'Charged']) screen.getByText(status);
  await userEvent.press(screen.getByText('Complete Visit'));
  expect(onComplete).toHaveBeenCalledTimes(1);
});

test.each<[string, StoreDataPayload]>([
  ['the account takes no payments', { users: [{ ...doc, payment_method_enabled: false }, ann] }],
  ['the patient has no card', { users: [doc, { ...ann, card: null }] }],
  ["the visit is a colleague's", { visits: [{ ...visit, preferred_physician_id: 9 }] }],
  ['its type never asks for a card', { visit_types: [{ id: 3, billing_require_credit_card: 'never' }] }],
])('payments are left out when %s', async (_name, data) => {
  await open(data);
  expect([screen.queryAllByText('Chart').length, screen.queryAllByText('Payments').length]).toEqual([1, 0]);
});
