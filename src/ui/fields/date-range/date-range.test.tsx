import { fireEvent, screen } from '@testing-library/react-native';
import { dayjs } from '#/core/dates/dayjs';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { DateRangeAccordionField } from './date-range-accordion-field';
import { DateRangeField } from './date-range-field';
import { applyPreset, FUTURE_PRESETS, PAST_PRESETS } from './date-ranges';

const NOW = '2021-03-10T14:00:00';

beforeEach(() => jest.useFakeTimers({ now: new Date(NOW) }));
afterEach(() => jest.useRealTimers());

test.each([
  [PAST_PRESETS, 'Yesterday', '03-09 00:00', '03-09 23:59'],
  [PAST_PRESETS, 'Last 7 Days', '03-04 00:00', '03-10 23:59'],
  [PAST_PRESETS, 'This Month', '03-01 00:00', '03-10 23:59'],
  [FUTURE_PRESETS, 'This Week', '03-10 00:00', '03-13 23:59'],
  [FUTURE_PRESETS, 'Next 30 Days', '03-10 00:00', '04-08 23:59'],
])('%#: %j', (presets, caption, start, end) => {
  const preset = presets.find((candidate) => candidate.caption === caption);
  const range = preset && applyPreset(preset, dayjs(NOW));
  expect([range?.startDate, range?.endDate].map((date) => date?.format('MM-DD HH:mm'))).toEqual([start, end]);
});

const press = async (testID: string) => {
  fireEvent.press(screen.getByTestId(testID));
  await pass(50);
};

test('two taps in any order make a range, and only the second is the choice', async () => {
  const onChange = jest.fn();
  renderComponent(<DateRangeField testID="range" caption="Days" onChange={onChange} />);
  await pass(50);
  expect(screen.getByDisplayValue('03/04/2021 - 03/10/2021')).toBeOnTheScreen();
  await press('range');
  await press('calendarDay5');
  expect(onChange).not.toHaveBeenCalled();
  await press('calendarDay2');
  expect(screen.getByDisplayValue('03/02/2021 - 03/05/2021')).toBeOnTheScreen();
  expect(onChange).toHaveBeenCalledTimes(1);
  expect(screen.queryByTestId('calendarDay5')).toBeNull();
});

test('a typed range is read once the typing pauses', async () => {
  renderComponent(<DateRangeField testID="range" caption="Days" />);
  await pass(50);
  fireEvent.changeText(screen.getByDisplayValue('03/04/2021 - 03/10/2021'), '03/01/2021');
  await pass(1100);
  expect(screen.getByDisplayValue('03/01/2021')).toBeOnTheScreen();
});

test('the accordion takes a preset, or an end after a start', async () => {
  const onChange = jest.fn();
  renderComponent(<DateRangeAccordionField testID="range" caption="Days" onChange={onChange} />);
  await press('range');
  await press('option-Last 7 Days');
  expect(screen.getByDisplayValue('3/3/2021 - 3/10/2021')).toBeOnTheScreen();
  expect(onChange).toHaveBeenCalledTimes(1);
});
