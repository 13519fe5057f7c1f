import { act, screen, userEvent } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { VISITS_PER_PAGE } from '#/ui/visits/visit-view-panel/load-visit-page';
import { ScheduleListPanel } from './schedule-list-panel';

const YESTERDAY = -1;
const AFTER_THE_LAST_DAY = 7;

test.each([
  ['that of yesterday is passed over', { [YESTERDAY]: 25, 1: 12, 2: 30 }, { rows: 15, pages: [1, 2] }],
  ['all in sight is enough', { 1: 50 }, { rows: 20, pages: [1] }],
  ['what comes after the last day is left alone', { 1: 5, [AFTER_THE_LAST_DAY]: 90 }, { rows: 5, pages: [1] }],
])('pages are asked for until there is something to scroll: %s', async (_name, perDay, expected) => {
  jest.useFakeTimers({ now: new Date('2027-03-10T12:00:00') });
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const visits = Object.entries(perDay)
    .sort(([first], [second]) => Number(first) - Number(second))
    .flatMap(([day, count]) => Array.from({ length: count }, () => new Date(2027, 2, 10 + Number(day), 9)))
    .map((time, index) => ({ id: 1 + index, state: 'scheduled', scheduled_at: time.toISOString() }));
  const app = createStandInApplication();
  const load = jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits').mockImplementation(async (query) => {
    const start = (Number(query?.page) - 1) * VISITS_PER_PAGE;
    const meta = { total: visits.length, total_in_set: visits.length };
    return { visits: visits.slice(start, start + VISITS_PER_PAGE), users: [], meta };
  });
  renderComponent(<ScheduleListPanel />, { app });
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(load.mock.calls.map(([query]) => query?.page)).toEqual(expected.pages);
  expect(screen.getAllByTestId(/^rowClick/)).toHaveLength(expected.rows);
});

test('an appointment that a colleague has canceled is not opened', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const visit = { id: 7, state: 'scheduled', scheduled_at: new Date().toISOString() };
  const canceled = { ...visit, state: 'canceled' };
  const app = createStandInApplication();
  const { ombrixAPI } = app.api;
  jest.spyOn(ombrixAPI, 'getScheduledVisits').mockResolvedValue({ visits: [visit], users: [] });
  jest.spyOn(ombrixAPI, 'getVisit').mockResolvedValue({ visit: canceled, visits: [canceled] } as never);
  renderComponent(<ScheduleListPanel />, { app });
  const settle = () => act(() => jest.advanceTimersByTimeAsync(1000));
  await settle();
  await userEvent.press(screen.getByTestId('rowClick0'));
  await settle();
  expect(app.toasts).toMatchObject([{ message: expect.stringContaining('canceled') }]);
  expect(app.toggleSideBar).not.toHaveBeenCalled();
  expect(app.store.selectors.getCurrentVisitID(app.store.getState())).toBeFalsy();
});

test("a provider's own appointments are known by the provider, not by the name that the server searched for", async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const scheduled_at = new Date().toISOString();
  const visits = [1, 2].map((id) => ({ id, state: 'scheduled', scheduled_at, preferred_physician_id: id }));
  const users = [
    { id: 1, role: 'physician', email: 'ann@example.test', full_name: 'Ann Lee', primary_practice_id: 5 },
    { id: 2, role: 'physician', full_name: 'Joann Leeds' },
  ];
  const app = createStandInApplication();
  const load = jest.spyOn(app.api.ombrixAPI, 'getScheduledVisits').mockResolvedValue({ visits, users: [] });
  const practices = [{ id: 5, allow_scheduling_provider_search: true }];
  const session = { masterUserID: 1, currentUserID: 1 };
  renderComponent(<ScheduleListPanel />, { app, state: { data: { users, practices, session } } });
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(load.mock.calls[0]?.[0]).toMatchObject({ filters: { search: 'Ann Lee' } });
  expect(screen.getAllByTestId(/^rowClick/)).toHaveLength(1);
});
