import { screen, userEvent, waitFor } from '@testing-library/react-native';
import { renderWithModals } from '#/testing/render-with-modals';
import { QuickVisitProviderAttendeeReadyModal } from './quick-visit-provider-attendee-ready-modal';

beforeEach(() => jest.useFakeTimers());

test('a refused admission changes nothing, and can be tried again', async () => {
  const attendees = { waiting_to_join: [{ id: 5, full_name: 'Gus Guest' }], permitted: [4] };
  const { app, store, stack, openModal } = renderWithModals(undefined, {
    state: {
      data: {
        users: [{ id: 1, role: 'physician', email: 'doc@example.test' }],
        visits: [{ id: 7, kind: 'quick', state: 'pending', dynamic_data: { attendees } }],
        session: { masterUserID: 1, currentUserID: 1, visit: { visitID: 7 } },
      },
    },
  });
  const stored = () => {
    const visit = store.selectors.getVisit(store.getState(), 7);
    return [visit?.state, visit?.dynamic_data?.attendees?.permitted];
  };
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const permit = jest.spyOn(app.api.ombrixAPI, 'permitAttendee');
  permit.mockRejectedValueOnce(new Error('Refused')).mockResolvedValue({});
  await openModal(<QuickVisitProviderAttendeeReadyModal />);
  expect(screen.getByText('Gus Guest')).toBeTruthy();

  await userEvent.press(screen.getByText('Allow'));
  await waitFor(() => expect(app.toasts).toMatchObject([{ message: 'Refused' }]));
  await waitFor(() => expect(screen.getByRole('button', { name: 'Allow', disabled: false, busy: false })).toBeTruthy());
  expect(stored()).toEqual(['pending', [4]]);

  await userEvent.press(screen.getByText('Allow'));
  await waitFor(() => expect(stack.getModals()).toEqual([]));
  expect(permit).toHaveBeenLastCalledWith({ visitID: 7, attendeeID: 5 });
  expect(stored()).toEqual(['active', [4, 5]]);
});
