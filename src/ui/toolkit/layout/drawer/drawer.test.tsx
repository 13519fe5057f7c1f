import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Drawer } from './drawer';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('it tells of a change at once, covers the page until it is out, and stays if shown again on the way', () => {
  const drawer = createRef<InstanceOf<typeof Drawer>>();
  const onVisibilityChange = jest.fn();
  const show = () => act(() => void drawer.current?.visible(true));
  const close = () => fireEvent.press(screen.getByRole('button', { name: 'Close' }));
  const finish = () => act(() => jest.advanceTimersByTime(1000));
  renderComponent(
    <Drawer ref={drawer} overlay onVisibilityChange={onVisibilityChange}>
      <Text>Menu</Text>
    </Drawer>,
  );
  expect(screen.queryByText('Menu')).toBeNull();

  show();
  show();
  finish();
  close();
  expect(onVisibilityChange.mock.calls).toEqual([[true], [false]]);
  act(() => jest.advanceTimersByTime(1));
  show();
  finish();
  expect(screen.getByText('Menu')).toBeOnTheScreen();

  close();
  expect(screen.getByText('Menu')).toBeOnTheScreen();
  finish();
  expect(screen.queryByText('Menu')).toBeNull();
});
