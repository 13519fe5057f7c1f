import { act, screen, userEvent } from '@testing-library/react-native';
import { dayjs } from '#/core/dates/dayjs';
import { registerRoute } from '#/navigation/route-registry';
import { renderPage } from '#/testing/render-page';
import './visit-confirmation-success-page';

const comeHome = jest.fn(() => false);
registerRoute({ flow: 'patientHome', page: 'UpcomingVisitPage', firstInFlow: true, willMount: comeHome });

async function showBookedVisit() {
  comeHome.mockClear();
  const data = {
    users: [
      { id: 1, role: 'patient', email: 'ann@example.test' },
      { id: 3, role: 'physician', email: 'doc@example.test', full_name: 'Doc Sample' },
    ],
    visits: [
      { id: 7, state: 'scheduled', scheduled_at: dayjs('2031-03-03T14:30').format(), preferred_physician_id: 3 },
    ],
    session: { masterUserID: 1, currentUserID: 1, visit: { visitID: 7, patientID: 1, providerID: 3 } },
  };
  return renderPage({ flow: 'requestVisit', page: 'VisitConfirmationSuccessPage' }, { state: { data } });
}

test('a booked visit shows its provider and time, and Done leads home', async () => {
  await showBookedVisit();
  expect(screen.getByText('Doc Sample')).toBeOnTheScreen();
  expect(screen.getByText('at March 3rd 2031 at 2:30 PM')).toBeOnTheScreen();
  await userEvent.press(screen.getByText('Done'));
  expect(comeHome).toHaveBeenCalled();
});

test('a visit that is canceled meanwhile sends the patient home', async () => {
  const { app } = await showBookedVisit();
  await act(() => app.store.multiDispatchUpdate({ data: { visits: [{ id: 7, state: 'canceled' }] } }));
  expect(comeHome).toHaveBeenCalled();
});
