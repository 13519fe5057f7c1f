import { fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import { renderWithModals } from '#/testing/render-with-modals';
import { ReassignToProviderModal } from './reassign-to-provider-modal';

beforeEach(() => jest.useFakeTimers());

test('a failed list is tried again, and only a chosen, other provider is assigned', async () => {
  const { app, stack, openModal } = renderWithModals(undefined, {
    state: { data: { visits: [{ id: 7, preferred_physician_id: 1 }], session: { visit: { visitID: 7 } } } },
  });
  const users = [
    { id: 1, role: 'physician', full_name: 'Dr. Self' },
    { id: 2, role: 'physician', full_name: 'Dr. Other' },
  ];
  jest.spyOn(console, 'info').mockImplementation(() => {});
  jest
    .spyOn(app.api.ombrixAPI, 'getVisitTypeMemberships')
    .mockRejectedValueOnce(new Error('No network'))
    .mockResolvedValue({ data: { users }, meta: {} } as never);
  const onAssign = jest.fn();
  await openModal(<ReassignToProviderModal onAssign={onAssign} />);
  fireEvent(screen.getByLabelText('Enter Provider Name'), 'focus');
  await screen.findByText('No network');
  await userEvent.press(screen.getByText('Try Again'));
  const other = await screen.findByText('Dr. Other');
  expect(screen.queryByText('Dr. Self')).toBeNull();

  await userEvent.press(screen.getByText('Assign'));
  expect(app.toasts).toMatchObject([{ message: 'Please select a provider first' }]);
  await userEvent.press(other);
  expect(app.toasts).toEqual([]);
  await userEvent.press(screen.getByText('Assign'));
  await waitFor(() => expect(stack.getModals()).toEqual([]));
  expect(onAssign.mock.calls).toMatchObject([[{ result: 1, selectedProvider: { id: 2 } }]]);
});
