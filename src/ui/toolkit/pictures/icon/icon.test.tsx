import { render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import type { IconName } from '#/core/icons/icon-map';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { Icon } from './icon';

const show = (icon: ReactElement) => render(<QVContext value={{ theme: new Theme() }}>{icon}</QVContext>);

it("draws the first known name in the icon font, whatever face the caller's style names", () => {
  show(<Icon icon="close|cancel" style={{ fontFamily: 'OpenSans-Light', color: 'red' }} accessibilityLabel="Close" />);
  expect(screen.getByRole('img', { name: 'Close' })).toBeOnTheScreen();
  expect(screen.getByText('\ue817')).toHaveStyle({ fontFamily: 'ombrix', color: 'red' });
});

it('corrects the size of an icon, and hides one without a label from screen readers', () => {
  show(<Icon icon="arrow-up" size={20} />);
  expect(screen.queryByText('\ue805')).toBeNull();
  expect(screen.getByText('\ue805', { includeHiddenElements: true })).toHaveStyle({ fontSize: 15.2 });
});

it('draws nothing for an unknown name', () => {
  show(<Icon icon={'constructor' as IconName} />);
  expect(screen.toJSON()).toBeNull();
});
