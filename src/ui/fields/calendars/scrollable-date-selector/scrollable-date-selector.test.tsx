import { act, fireEvent, screen } from '@testing-library/react-native';
import type { Dayjs } from '#/core/dates/dayjs';
import { renderComponent } from '#/testing/render';
import { ScrollableDateSelector } from './scrollable-date-selector';

afterEach(() => jest.useRealTimers());

test('the days run from today on, by the arrows or by the property', () => {
  jest.useFakeTimers({ now: new Date(2027, 2, 10, 18) });
  const changes: string[] = [];
  const onChange = (day: Dayjs, byArrows: boolean) => changes.push(`${day.format('MM-DD HH:mm')} ${byArrows}`);
  const { rerender } = renderComponent(<ScrollableDateSelector date="2017-07-01" onChange={onChange} />);

  for (const step of [
    () => fireEvent.press(screen.getByLabelText('Previous day')),
    () => fireEvent.press(screen.getByLabelText('Next day')),
    () => rerender(<ScrollableDateSelector date="2027-03-20" onChange={onChange} />),
  ]) {
    step();
    act(() => jest.advanceTimersByTime(300));
  }
  expect(changes).toEqual(['03-10 00:00 true', '03-11 00:00 true', '03-20 00:00 false']);
});
