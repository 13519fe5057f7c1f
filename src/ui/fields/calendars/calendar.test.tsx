import { screen, userEvent } from '@testing-library/react-native';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { renderComponent } from '#/testing/render';
import { CalendarField } from '#/ui/fields/calendar/calendar-field';
import { CalendarRow } from './calendar-row/calendar-row';
import { buildMonthGrid } from './month-grid';
import { type DayMarkOptions, type DayMarks, markDays } from './monthly-calendar/day-marks';
import { MonthlyCalendar } from './monthly-calendar/monthly-calendar';

const toText = (day: Dayjs | undefined) => day?.format('YYYY-MM-DD');

test.each([
  ['2026-02-10', 4, '2026-02-01', '2026-02-28'],
  ['2026-05-31', 6, '2026-04-26', '2026-06-06'],
  ['2026-11-01', 5, '2026-11-01', '2026-12-05'],
])('the grid of %s has %i weeks from %s to %s', (date, weeks, first, last) => {
  const days = buildMonthGrid(dayjs(date)).flat();
  expect([days.length / 7, toText(days[0]), toText(days.at(-1))]).toEqual([weeks, first, last]);
});

test.each<[keyof DayMarks, DayMarkOptions, number[]]>([
  ['highlighted', { highlightedDates: ['2026-02-09', '2026-02-10T00:05', '2026-02-12T23:59'] }, [10, 12]],
  ['highlighted', { recurringDates: ['2025-12-01'] }, [16, 23]],
  ['inRange', { range: { startDate: '2026-02-08' } }, [8, 9, 10]],
  ['inRange', { range: { endDate: '2026-02-08' } }, []],
  ['rangeEdge', { range: { endDate: '2026-02-08' } }, [8]],
  ['disabled', { allowPastDate: false }, [1, 2, 3, 4, 5, 6, 7, 8, 9]],
])('on 10 February, %s with %j marks %j', (mark, options, expected) => {
  const now = dayjs('2026-02-10T15:00');
  const marksOf = markDays(options, now);
  const days = buildMonthGrid(now).flat();
  expect(days.filter((day) => marksOf(day)[mark]).map((day) => day.date())).toEqual(expected);
});

test('the same month a century apart has its own days', async () => {
  const onSelectDate = jest.fn<void, [Dayjs]>();
  const { rerender } = renderComponent(<MonthlyCalendar date="2026-03-01" onSelectDate={onSelectDate} />);
  rerender(<MonthlyCalendar date="1926-03-01" onSelectDate={onSelectDate} />);
  await userEvent.press(screen.getByTestId('calendarDay15'));
  expect(toText(onSelectDate.mock.lastCall?.[0])).toBe('1926-03-15');
});

test('a field that forces the choice takes only an offered day, and then closes', async () => {
  const offered = dayjs().add(1, 'year').date(12);
  renderComponent(<CalendarField caption="Day" highlightedDates={[offered]} firstHighlightedDate forceDateSelection />);
  await userEvent.press(screen.getByTestId('selectbox-day'));
  await userEvent.press(screen.getByTestId('calendarDay13'));
  await userEvent.press(screen.getByTestId('calendarDay12'));
  expect(screen.getByDisplayValue(offered.format('M/D/YYYY'))).toBeTruthy();
  expect(screen.queryByTestId('calendarDay12')).toBeNull();
});

test('a row shows the picked day and stays open', async () => {
  renderComponent(<CalendarRow caption="From" date="2026-01-31" />);
  await userEvent.press(screen.getByText('From: 1/31/2026'));
  await userEvent.press(screen.getByTestId('calendarNextMonth'));
  await userEvent.press(screen.getByTestId('calendarDay3'));
  expect(screen.getByText('From: 2/3/2026')).toBeTruthy();
  expect(screen.getByText('February 2026')).toBeTruthy();
});
