import { screen } from '@testing-library/react-native';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { CompletedVisitsPanel } from './completed-visits-panel';

const visits = [
  { id: 1, state: 'completed', completed_at: '2026-03-02T12:00:00' },
  { id: 2, state: 'paid', completed_at: '2026-03-01T12:00:00' },
  { id: 3, state: 'canceled', canceled_at: '2026-03-02T09:00:00', completed_at: '2026-02-20T12:00:00' },
];

test.each([
  [true, ['Mar 2nd, 2026', 'Mar 1st, 2026']],
  [false, []],
])('with grouped %s the days are %j: a canceled visit counts by its cancellation', async (grouped, days) => {
  jest.useFakeTimers();
  const app = createStandInApplication();
  jest
    .spyOn(app.api.ombrixAPI, 'getVisits')
    .mockImplementation(jest.fn().mockResolvedValue({ visits, meta: { total: 3 } }));
  const session = { masterUserID: 9, currentUserID: 9 };
  renderComponent(<CompletedVisitsPanel grouped={grouped} />, { app, state: { data: { visits, session } } });
  await pass(1000);

  expect(screen.getAllByText('General Visit')).toHaveLength(3);
  expect(screen.queryAllByRole('heading').map(({ props }) => props.children)).toEqual(days);
});
