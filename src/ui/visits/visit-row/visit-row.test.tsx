import { act, screen, userEvent } from '@testing-library/react-native';
import type { VisitRecord } from '#/core/records/visit';
import { renderComponent } from '#/testing/render';
import { VisitRow, type VisitRowProps } from './visit-row';

function renderRow(visit: Partial<VisitRecord>, props: Partial<VisitRowProps> = {}) {
  const callbacks = {
    onSelect: jest.fn(),
    onDecline: jest.fn(),
    onStart: jest.fn(),
    onDownload: jest.fn(),
    onReSchedule: jest.fn(),
    onEdit: jest.fn(),
    onConfirm: jest.fn(),
  };
  renderComponent(<VisitRow visit={{ id: 1, ...visit }} isPatient={false} {...callbacks} {...props} />);
  return callbacks;
}

afterEach(() => jest.useRealTimers());

test.each<[Partial<VisitRecord>, Partial<VisitRowProps>, string[]]>([
  [{ state: 'submitted' }, {}, ['Cancel', 'Start']],
  [{ state: 'confirmed' }, {}, ['Cancel', 'Start']],
  [{ state: 'scheduled' }, {}, ['Cancel', 'Reschedule']],
  [{ state: 'paid' }, { onDecline: undefined }, ['Download']],
  [{ state: 'paid' }, { onDecline: undefined, onDownload: undefined }, []],
  [{ state: 'pending' }, {}, ['In Visit']],
  [{ state: 'canceled' }, { isUpcoming: true }, ['Incomplete']],
  [{ state: 'scheduled' }, { isUpcoming: true }, ['Cancel', 'Edit']],
  [{ state: 'scheduled', needs_patient_confirmation: true }, { isUpcoming: true }, ['Cancel', 'Confirm']],
  [{ state: 'impending' }, { isUpcoming: true }, ['Cancel', 'Start']],
])('%j with %j offers %j', (visit, props, expected) => {
  renderRow(visit, props);
  const all = ['Cancel', 'Reschedule', 'Start', 'Download', 'Edit', 'Confirm', 'In Visit', 'Incomplete'];
  expect(all.filter((text) => screen.queryByText(text))).toEqual(expected);
});

test.each([
  [false, 0],
  [true, 1],
])('Start of an impending visit, with isPatient %s, reports %i times and never selects', async (isPatient, count) => {
  const { onStart, onSelect } = renderRow({ state: 'impending' }, { isPatient });
  await userEvent.press(screen.getByText('Start'));
  expect(onStart).toHaveBeenCalledTimes(count);
  expect(onSelect).not.toHaveBeenCalled();
});

test('the waiting time moves on without new data, and changes colour after five minutes', () => {
  jest.useFakeTimers();
  const submitted_at = new Date(Date.now() - 4 * 60_000).toISOString();
  renderRow({ state: 'submitted', submitted_at }, { showWaitingTime: true });
  expect(screen.getByText('4 minutes ago')).toHaveStyle({ color: '#1d7a4a' });

  act(() => jest.advanceTimersByTime(2 * 60_000 + 100));
  expect(screen.getByText('6 minutes ago')).toHaveStyle({ color: '#c22f3a' });
});
