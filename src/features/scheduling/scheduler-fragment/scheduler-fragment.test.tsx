import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { APIError } from '#/api/api-error';
import { createResolvable } from '#/core/utils/promises';
import { renderComponent } from '#/testing/render';
import { createStandInApplication, type StandInApplication } from '#/testing/stand-in-application';
import { SchedulerFragment } from './scheduler-fragment';

const provider = { id: 3, role: 'physician', full_name: 'Ivy North' };
const visit = (id: number, patient_id: number) => ({
  id,
  patient_id,
  preferred_physician_id: 3,
  state: 'scheduled',
  scheduled_at: '2030-05-06T15:00:00Z',
});

const answerWith = (app: StandInApplication, stored: ReturnType<typeof visit>) =>
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visit: stored, visits: [stored] } as never);

test("an appointment's form does not stay for the next appointment", async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const app = createStandInApplication();
  jest.spyOn(app.api.ombrixAPI, 'getProviderSchedule').mockResolvedValue({ times: [] } as never);
  jest.spyOn(app.api.ombrixAPI, 'getVisitTypes').mockResolvedValue({ data: { visit_types: [] } } as never);
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visits: [], users: [] } as never);
  const ann = { id: 1, role: 'patient', full_name: 'Ann Lee' };
  const bob = { id: 2, role: 'patient', full_name: 'Bob Hart' };
  const state = {
    data: { users: [ann, bob, provider], visits: [visit(11, 1), visit(12, 2)], session: { visit: { visitID: 11 } } },
  };
  const { updateStore } = renderComponent(<SchedulerFragment />, { app, state });
  await userEvent.press(screen.getByText('Edit'));
  expect(await screen.findByText('Schedule Visit')).toBeOnTheScreen();

  await updateStore({ data: { session: { visit: { visitID: 12 } } } });
  expect(screen.queryByText('Schedule Visit')).toBeNull();
  expect(screen.getByText('Bob Hart')).toBeOnTheScreen();
});

test('a cancelling that failed is told with its reason, until another one succeeds', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const app = createStandInApplication();
  const state = { data: { visits: [visit(11, 1)], session: { visit: { visitID: 11 } } } };
  renderComponent(<SchedulerFragment />, { app, state });
  answerWith(app, visit(11, 1));
  const send = jest.spyOn(app.api.ombrixAPI, 'updateVisitState');
  const cancel = async () => {
    await userEvent.press(await screen.findByText('Cancel Appointment'));
    await act(async () => app.confirms.at(-1)?.onConfirm?.({ result: 1 }));
  };

  send.mockRejectedValueOnce(new APIError('Please try later', { response: { status: 422 } }));
  await cancel();
  const message = 'Error cancelling appointment: Please try later';
  await waitFor(() => expect(app.toasts).toMatchObject([{ message }]));
  expect(app.toggleSideBar).not.toHaveBeenCalled();

  send.mockResolvedValueOnce('canceled' as never);
  await cancel();
  await waitFor(() => expect(app.toggleSideBar).toHaveBeenCalledTimes(1));
  expect(app.toasts).toEqual([]);
});

test('a slow cancellation leaves another appointment open that was opened meanwhile', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const app = createStandInApplication();
  const state = { data: { visits: [visit(11, 1), visit(12, 2)], session: { visit: { visitID: 11 } } } };
  const { updateStore } = renderComponent(<SchedulerFragment />, { app, state });
  answerWith(app, visit(11, 1));
  const answer = createResolvable<never>();
  jest.spyOn(app.api.ombrixAPI, 'updateVisitState').mockReturnValue(answer);
  await userEvent.press(screen.getByText('Cancel Appointment'));
  act(() => void app.confirms.at(-1)?.onConfirm?.({ result: 1 }));
  await updateStore({ data: { session: { visit: { visitID: 12 } } } });
  await act(async () => answer.resolve('canceled' as never));
  await waitFor(() => expect(app.store.selectors.getVisit(app.store.getState(), 11)?.state).toBe('canceled'));
  expect(app.toggleSideBar).not.toHaveBeenCalled();
});

test('an appointment that proves canceled leaves another one open that was opened meanwhile', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const app = createStandInApplication();
  const state = { data: { visits: [visit(11, 1), visit(12, 2)], session: { visit: { visitID: 11 } } } };
  const { updateStore } = renderComponent(<SchedulerFragment />, { app, state });
  const answer = createResolvable<never>();
  jest.spyOn(app.api.ombrixAPI, 'getVisit').mockReturnValue(answer);
  await userEvent.press(screen.getByText('Edit'));
  await updateStore({ data: { session: { visit: { visitID: 12 } } } });
  const canceled = { ...visit(11, 1), state: 'canceled' };
  await act(async () => answer.resolve({ visit: canceled, visits: [canceled], users: [] } as never));
  await waitFor(() => expect(app.toasts).toMatchObject([{ message: expect.stringContaining('canceled') }]));
  expect(app.toggleSideBar).not.toHaveBeenCalled();
});
