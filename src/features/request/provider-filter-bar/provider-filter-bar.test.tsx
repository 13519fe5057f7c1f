import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { ProviderFilterBar } from './provider-filter-bar';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const wait = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

test.each([
  ['after a pause', () => wait(1)],
  ['at once on submitting', () => fireEvent(screen.getByLabelText('Search'), 'submitEditing')],
])('a burst of edits is reported once, %s', (_when, finish) => {
  const onChange = jest.fn();
  renderComponent(<ProviderFilterBar onChange={onChange} />);
  fireEvent.changeText(screen.getByLabelText('Search'), 'a');
  wait(300);
  fireEvent.changeText(screen.getByLabelText('Search'), 'an');
  wait(499);
  expect(onChange).not.toHaveBeenCalled();

  finish();
  expect(onChange).toHaveBeenCalledWith({ filters: { search: 'an' }, _filters: { search: 'a' } });
  wait(1000);
  fireEvent(screen.getByLabelText('Search'), 'submitEditing');
  expect(onChange).toHaveBeenCalledTimes(1);
});
