import { View } from 'react-native';
import { DEFAULT_DATE_FORMAT } from '#/core/dates/dates';
import { type Dayjs, dayjs } from '#/core/dates/dayjs';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { MonthlyCalendar } from '#/ui/fields/calendars/monthly-calendar/monthly-calendar';
import { ScrollableDateSelector } from '#/ui/fields/calendars/scrollable-date-selector/scrollable-date-selector';

const PAST_DAY = dayjs('2017-07-01');

export const renderMonthlyCalendarDemo: DemoRenderer = (page) => {
  const today = dayjs().startOf('day');
  const highlighted = Array.from({ length: 15 }, (_, index) =>
    today
      .add(1, 'month')
      .add(index + 1, 'day')
      .format(),
  );
  const style = page.style('onWhite');
  return (
    <Stack>
      <MonthlyCalendar style={style} showMonthControls showYearControls />
      <MonthlyCalendar style={style} showMonthControls showYearControls={false} />
      <MonthlyCalendar style={style} showMonthControls={false} showYearControls={false} />
      <MonthlyCalendar
        style={style}
        highlightedDates={highlighted}
        firstHighlightedDate
        date={today.add(3, 'month').format()}
        selectedDates={highlighted.slice(-1)}
      />
    </Stack>
  );
};

function logDate(day: Dayjs, byArrows: boolean): void {
  if (byArrows) console.log(`New Date: ${day.format(DEFAULT_DATE_FORMAT)}`);
}

export const renderDateSelectorDemo: DemoRenderer = (page) => (
  <View style={page.style('onWhite')}>
    <ScrollableDateSelector date={PAST_DAY} onChange={logDate} />
  </View>
);
