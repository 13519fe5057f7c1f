import { screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { NotificationNumberBubble } from './notification-number-bubble';

test.each([
  [{ count: 9 }, '9'],
  [{ count: 10, maxDigits: 0 }, '9+'],
  [{ count: 99, maxDigits: 2 }, '99'],
  [{ count: 100, maxDigits: 2 }, '99+'],
  [{ count: 0 }, undefined],
  [{ count: 0, hideOnNone: false }, '0'],
])('%j shows %s', (props, expected) => {
  renderComponent(<NotificationNumberBubble {...props} />);
  expect(screen.queryByText(/./)?.children[0]).toBe(expected);
});
