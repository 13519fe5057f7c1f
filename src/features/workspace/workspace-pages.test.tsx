import { act, screen, userEvent } from '@testing-library/react-native';
import '#/application/pages/billing-pages';
import '#/application/pages/workspace-pages';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { renderPage } from '#/testing/render-page';

const doc = { id: 1, role: 'physician', email: 'doc@example.test', full_name: 'Doc' };
const ann = { id: 2, role: 'patient', email: 'ann+x@example.test', full_name: 'Ann', phone_cell: '5035550142' };
const bob = { id: 3, role: 'patient', email: 'bob@example.test', full_name: 'Bob' };
const signedIn = { currentUserID: doc.id, masterUserID: doc.id };
const visits = [
  { id: 7, state: 'submitted', patient_id: bob.id, created_at: '2026-01-01T10:05:00Z' },
  { id: 8, state: 'submitted', patient_id: ann.id, created_at: '2026-01-01T10:00:00Z' },
];
const data = { users: [doc, ann, bob], visits, session: signedIn };

test('a link that waited for the sign-in is followed in place of the waiting room, once', async () => {
  const redirectBack = { flow: 'visit', page: 'PatientNextPage', urlParams: { token: 'abc' } };
  const { app, service } = await renderPage({ flow: 'providerHome' }, { state: { data, ui: { redirectBack } } });

  expect(service.getCurrentPage()).toBe('PatientNextPage');
  expect(app.store.getState().ui).toMatchObject({ redirectBack: null, intentParams: { token: 'abc' } });
});

test.each([
  ['on to the next patient', visits, 'PatientNextPage'],
  ['to the waiting room when nobody waits', [], 'WaitingRoomPage'],
])('the summary after a call leads %s', async (_case, waiting, expected) => {
  const held = { id: 9, state: 'completed', patient_id: ann.id };
  const state = {
    data: { ...data, visits: [held, ...waiting], session: { ...signedIn, visit: { visitID: held.id } } },
  };
  const { service } = await renderPage({ flow: 'visit', page: 'VisitSummaryPage' }, { state });
  await userEvent.press(screen.getByRole('button', { name: 'Return to Waiting Room' }));
  expect(service.getCurrentPage()).toBe(expected);
});

test.each([
  ['completed', 1],
  ['canceled', 0],
])('the summary of a %s visit has %i links to charge the patient', async (state, count) => {
  const visit = { id: 9, state, patient_id: ann.id, preferred_physician_id: doc.id };
  const users = [
    { ...doc, payment_method_enabled: true },
    { ...ann, card: { id: 5 } },
  ];
  const session = { ...signedIn, visit: { visitID: visit.id, patientID: ann.id } };
  await renderPage(
    { flow: 'visitHistory', page: 'VisitSummaryPage' },
    { state: { data: { users, visits: [visit], session } } },
  );
  expect(screen.getByText('Visit Details')).toBeOnTheScreen();
  expect(screen.queryAllByText('Billing')).toHaveLength(count);
});

test('the next patient is the one who has waited longest, and can be called or written to', async () => {
  const openURL = jest.fn(async () => {});
  replaceFacility(links, { openURL });
  await renderPage({ flow: 'visit', page: 'PatientNextPage' }, { state: { data } });

  await userEvent.press(screen.getByText('(503) 555-0142'));
  await userEvent.press(screen.getByText(ann.email));
  expect(openURL.mock.calls).toEqual([
    ['tel:5035550142'],
    ['mailto:ann%2Bx@example.test?subject=Question%20from%20your%20Doctor&body='],
  ]);
});

test('a next patient whom a colleague has taken meanwhile is offered no longer', async () => {
  const [waiting] = visits;
  const state = { data: { ...data, visits: [waiting] } };
  const { app } = await renderPage({ flow: 'visit', page: 'PatientNextPage' }, { state });
  const start = screen.getByRole('button', { name: 'Start Next Visit' });
  expect(start).toBeEnabled();
  await act(() => app.store.dispatch(app.store.actions.updateVisits([{ ...waiting, state: 'confirmed' }])));
  expect(start).toBeDisabled();
  expect(screen.queryByText(/Your next patient/)).toBeNull();
});
