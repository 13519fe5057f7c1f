import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { FocusableProps } from './focusable';

function mount(props: FocusableProps = {}) {
  const ref = createRef<InstanceOf<typeof Button>>();
  renderComponent(<Button ref={ref} {...props} />);
  if (!ref.current) throw new Error('Not mounted');
  return ref.current;
}

const refuse = () => false;
const step = (work: () => unknown) => act(() => void work());

afterEach(() => jest.useRealTimers());

test.each<[FocusableProps, boolean, boolean]>([
  [{}, true, false],
  [{ onRequestFocus: refuse }, false, false],
  [{ onFocus: refuse }, false, false],
  [{ onRequestBlur: refuse }, true, true],
  [{ onBlur: refuse }, true, true],
])('only false vetoes a step: %p', (props, afterFocus, afterBlur) => {
  const button = mount(props);
  step(button.focus);
  expect(button.isFlagFocussed()).toBe(afterFocus);
  step(button.blur);
  expect(button.isFlagFocussed()).toBe(afterBlur);
});

test('a late blur leaves the record of whoever took the focus', () => {
  const [first, second] = [mount(), mount()];
  step(first.focus);
  step(second.focus);
  step(first.blur);
  expect(first.getCurrentlyFocussedComponent()).toBe(second);
});

test.each([undefined, 'focus', 'defaultOnFocusHandler'] as const)(
  'a delayed blur clears the flag unless the focus came back (%s)',
  (comesBack) => {
    jest.useFakeTimers();
    const button = mount();
    step(button.focus);
    step(() => button.defaultOnBlurHandler(undefined, undefined, 25));
    expect(button.getCurrentlyFocussedComponent()).toBeUndefined();
    expect(button.isFlagFocussed()).toBe(true);
    if (comesBack) step(button[comesBack]);
    step(() => jest.advanceTimersByTime(25));
    expect(button.isFlagFocussed()).toBe(Boolean(comesBack));
  },
);
