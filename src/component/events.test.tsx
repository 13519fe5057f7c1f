import { createRef } from 'react';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { componentFactory } from './component-factory';
import type { BaseProps } from './component-props';
import { type Emitter, Events } from './events';

const Host = componentFactory(
  'Host',
  ({ Parent }) =>
    class Host extends Parent {
      declare readonly props: BaseProps & { bus?: Emitter };

      override eventsGetTarget(): Emitter {
        return this.props.bus ?? this;
      }
    },
  { mixins: [Events] },
);

const DETAILS = { visit: { id: 1 }, user: undefined };

function mount(bus?: Emitter) {
  const ref = createRef<InstanceOf<typeof Host>>();
  const { unmount } = renderComponent(<Host ref={ref} bus={bus} />);
  if (!ref.current) throw new Error('Not mounted');
  return { host: ref.current, unmount };
}

test('components meet on their target, and one that unmounts takes only its own listeners along', () => {
  const { host: bus } = mount();
  const [staying, leaving] = [mount(bus), mount(bus)];
  const shared = jest.fn();
  staying.host.on('visitImpending', shared);
  leaving.host.on('visitImpending', shared);

  leaving.unmount();
  expect(mount(bus).host.emit('visitImpending', DETAILS)).toBe(true);
  expect(shared.mock.calls).toEqual([[DETAILS]]);

  staying.host.off('visitImpending', shared);
  expect(bus.emit('visitImpending', DETAILS)).toBe(false);
});

test('an emission runs the listeners it began with, in their order', () => {
  const { host } = mount();
  const calls: string[] = [];
  host.on('visitImpending', () => {
    calls.push('first');
    host.off('visitImpending');
    host.on('visitImpending', () => calls.push('added'));
  });
  host.on('visitImpending', () => calls.push('second'));

  host.emit('visitImpending', DETAILS);
  mount().host.emit({ eventName: 'visitImpending', target: host }, DETAILS);
  expect(calls).toEqual(['first', 'second', 'added']);
});
