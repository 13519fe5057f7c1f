import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { TooltipStackHandler } from './tooltip-stack-handler';

const Holder = componentFactory('Holder', ({ Parent }) => class Holder extends Parent {}, {
  mixins: [TooltipStackHandler],
});

test('an entry takes the place of the one with its anchor or id, and leaves with its anchor', () => {
  const holder = createRef<InstanceOf<typeof Holder>>();
  renderComponent(<Holder ref={holder} />);
  const [first, second, third] = [1, 2, 3].map(() => ({ measureInWindow: () => {} }));
  const getCaptions = () => holder.current?.getTooltips().map(({ caption }) => caption);

  act(() => {
    holder.current?.pushTooltip({ id: 'a', anchor: first, caption: 'first' });
    holder.current?.pushTooltip({ id: 'b', anchor: second, caption: 'second' });
    holder.current?.pushTooltip({ id: 'c', anchor: first, caption: 'same anchor' });
    holder.current?.pushTooltip({ id: 'b', anchor: third, caption: 'same id' });
    holder.current?.popTooltip({ anchor: second });
  });
  expect(getCaptions()).toEqual(['same anchor', 'same id']);
  act(() => holder.current?.popTooltip({ anchor: third }));
  expect(getCaptions()).toEqual(['same anchor']);
});
