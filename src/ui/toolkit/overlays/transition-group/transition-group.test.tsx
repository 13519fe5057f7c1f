import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { createResolvable } from '#/core/utils/promises';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import type { TransitionChild } from './transition-child';
import { TransitionGroup, type TransitionGroupProps } from './transition-group';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const drawn = () => screen.queryAllByText(/./, { includeHiddenElements: true }).map((text) => text.props.children);

function renderGroup(names: string[], props?: TransitionGroupProps) {
  const log: string[] = [];
  const note = (child: TransitionChild) => void log.push(`${child.id} ${child.state}`);
  const group = (shown: string[]) => (
    <TransitionGroup onEntering={note} onEntered={note} onLeaving={note} onLeft={note} {...props}>
      {shown.map((name) => (
        <Text key={name}>{name}</Text>
      ))}
    </TransitionGroup>
  );
  const { rerender } = renderComponent(group(names));
  return { log, show: (shown: string[]) => rerender(group(shown)) };
}

test('a departing child keeps its place, out of reach, until it has left', async () => {
  const { log, show } = renderGroup(['a', 'b', 'c']);
  await pass(350);
  log.length = 0;
  show(['a', 'c', 'd']);
  await pass(250);
  expect(drawn()).toEqual(['a', 'b', 'c', 'd']);
  expect(screen.queryByText('b')).toBeNull();
  await pass(100);
  expect(drawn()).toEqual(['a', 'c', 'd']);
  expect(log).toEqual(['b leaving', 'd entering', 'b left', 'd entered']);
});

test('an arrival that is cut short turns back in the time it had run', async () => {
  const { log, show } = renderGroup(['a']);
  await pass(100);
  show([]);
  await pass(130);
  expect(log).toEqual(['a entering', 'a leaving', 'a left']);
});

test('a child that comes back while leaving stays', async () => {
  const { log, show } = renderGroup(['a']);
  await pass(350);
  show([]);
  await pass(100);
  show(['a']);
  await pass(1000);
  expect(drawn()).toEqual(['a']);
  expect(log).not.toContain('a left');
});

test('a duration of 0 needs no time', () => {
  const { log, show } = renderGroup(['a'], { duration: 0 });
  show(['b']);
  expect(drawn()).toEqual(['b']);
  expect(log).toEqual(['a entering', 'a entered', 'a leaving', 'b entering', 'a left', 'b entered']);
});

test('a promise holds the animation back', async () => {
  const hold = createResolvable();
  const { log } = renderGroup(['a'], { onEntering: () => hold });
  await pass(1000);
  hold.resolve();
  await pass(250);
  expect(log).toEqual([]);
  await pass(100);
  expect(log).toEqual(['a entered']);
});
