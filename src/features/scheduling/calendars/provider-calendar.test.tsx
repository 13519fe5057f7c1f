import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { createResolvable } from '#/core/utils/promises';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { AvailabilityCalendar } from './availability-calendar/availability-calendar';
import { EventCalendar } from './event-calendar/event-calendar';

const provider = (id: number, full_name: string) => ({ id, role: 'physician', full_name, email: `${id}@example.test` });
const [ivy, max] = [{ ...provider(1, 'Ivy North'), roles: [{ role: 'owner' }] }, provider(2, 'Max South')];
const ann = { id: 3, role: 'patient', full_name: 'Ann Lee', email: 'ann@example.test' };
const session = { currentUserID: 1, masterUserID: 1, currentPracticeID: 5 };

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2027-03-10T12:00:00') });
  jest.spyOn(console, 'info').mockImplementation(() => {});
});

const settle = (ms = 600) => act(() => jest.advanceTimersByTimeAsync(ms));

function setUp() {
  const app = createStandInApplication();
  const users = { data: { users: [ivy, max] }, meta: {} } as never;
  jest.spyOn(app.api.ombrixAPI, 'searchUsers').mockResolvedValue(users);
  return app;
}

async function choose(name: string) {
  fireEvent(screen.getByLabelText('Provider Filter'), 'focus');
  await settle(0);
  await userEvent.press(screen.getByText(name));
  await settle();
}

const block = (hour: string) => ({
  id: Number(hour),
  date: '2027-03-10',
  begin_time: `${hour}:00:00`,
  end_time: `${hour}:30:00`,
  available: true,
  schedulable: true,
});

test('availability is only ever drawn under the name of the provider whose it is', async () => {
  const app = setUp();
  const load = jest.spyOn(app.api.ombrixAPI, 'loadScheduledBlocks');
  let answerLate: (value: never) => void = () => {};
  load.mockReturnValueOnce(new Promise<never>((resolve) => (answerLate = resolve)));
  const state = { data: { users: [ivy, max], practices: [{ id: 5 }], session } };
  renderComponent(<AvailabilityCalendar />, { app, state });
  load.mockResolvedValueOnce({ schedule_blocks: [block('10')] });
  await choose('Max South');
  await act(async () => answerLate({ schedule_blocks: [block('08')] } as never));
  await settle();
  expect(screen.getAllByTestId('scheduleBlock')).toHaveLength(1);
  expect(screen.getByTestId('scheduleBlock')).toHaveAccessibleName('Wednesday, 10:00am - 10:30am');

  load.mockRejectedValueOnce(new Error('No network'));
  await choose('Ivy North');
  expect(screen.getByLabelText('Provider Filter')).toHaveProp('value', 'Ivy North');
  expect(screen.getByText('No network')).toBeOnTheScreen();
  expect(screen.queryByTestId('scheduleBlock')).toBeNull();
});

test.each([
  ["the provider's zone", { timezone: 'Asia/Tokyo' }, undefined],
  ["the blocks' offset", {}, '+09:00'],
])('the line for the present runs where the provider is, by %s', async (_name, zone, offset) => {
  const app = setUp();
  const load = jest.spyOn(app.api.ombrixAPI, 'loadScheduledBlocks');
  load.mockResolvedValue({ schedule_blocks: [{ ...block('10'), offset }] });
  jest.setSystemTime(new Date('2027-03-10T03:00:00Z'));
  const state = { data: { users: [{ ...ivy, ...zone }], practices: [{ id: 5 }], session } };
  renderComponent(<AvailabilityCalendar />, { app, state });
  await settle();
  // Noon on Wednesday, in rows of a quarter of an hour.
  expect(screen.getByTestId('currentTime')).toHaveStyle({ top: 48 * 19, left: `${300 / 7}%` });
});

test("a month's day tells of two appointments and counts the rest; a press leads to the day, and there to the visit", async () => {
  const app = setUp();
  const visits = [13, 9, 15].map((hour) => ({
    id: hour,
    state: 'scheduled',
    patient_id: 3,
    preferred_physician_id: 1,
    scheduled_at: new Date(2027, 2, 11, hour).toISOString(),
  }));
  jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits').mockResolvedValue({ visits, users: [] });
  const onSelectEvent = jest.fn();
  const state = { data: { users: [ivy, max, ann], practices: [{ id: 5 }], visits, session } };
  renderComponent(<EventCalendar onSelectEvent={onSelectEvent} />, { app, state });
  await settle();
  await userEvent.press(screen.getByLabelText('Month'));
  await settle();
  await userEvent.press(screen.getByLabelText('Thursday, March 11, 2027, 9:00am, 1:00pm, 1 more'));
  await settle();
  expect(screen.getByText('March 11, 2027')).toBeOnTheScreen();
  await userEvent.press(screen.getByLabelText(/^9:00am - 9:15am +Ann Lee$/));
  expect(onSelectEvent.mock.lastCall?.[0]).toMatchObject({ id: 9 });

  await choose('Max South');
  expect(screen.queryByTestId('calendarEvent')).toBeNull();
});

test('appointments are asked for singly only where the list of their own provider lacks them', async () => {
  const app = setUp();
  const visits = [13, 14].map((id) => ({
    id,
    state: 'scheduled',
    patient_id: 3,
    preferred_physician_id: 2,
    scheduled_at: new Date(2027, 2, 11, id).toISOString(),
  }));
  const [kept, gone] = visits;
  const load = jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits');
  const getVisit = jest.spyOn(app.api.ombrixAPI, 'getVisit').mockResolvedValue({ visits: [] } as never);
  const ivysAnswer = createResolvable<never>();
  load.mockReturnValueOnce(ivysAnswer);
  const state = { data: { users: [ivy, max, ann], practices: [{ id: 5 }], visits, session } };
  renderComponent(<EventCalendar />, { app, state });
  const maxsAnswer = createResolvable<never>();
  load.mockReturnValueOnce(maxsAnswer);
  await choose('Max South');
  ivysAnswer.resolve({ visits: [], users: [] } as never);
  await settle();
  expect(getVisit).not.toHaveBeenCalled();
  maxsAnswer.resolve({ visits: [kept], users: [] } as never);
  await settle();
  expect(getVisit.mock.calls).toMatchObject([[{ visitID: gone?.id }]]);
});
