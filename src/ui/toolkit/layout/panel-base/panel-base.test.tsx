import { act, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { PanelBase } from './panel-base';

test.each([
  ['data', true, true],
  ['transition', true, true],
  ['initial', true, false],
  ['data', false, false],
])('waiting for %s with showSpinner %s, the cover shows: %s', (counter, showSpinner, isCovered) => {
  const panel = createRef<InstanceOf<typeof PanelBase>>();
  renderComponent(<PanelBase ref={panel} title={() => ({ term: 'dependent' })} showSpinner={showSpinner} />);
  act(() => panel.current?.setAwaiting(counter));
  expect(screen.queryByTestId('panelSpinner') !== null).toBe(isCovered);
  expect(screen.getByRole('heading', { name: 'Dependent' })).toBeOnTheScreen();
});
