import { screen, userEvent } from '@testing-library/react-native';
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
