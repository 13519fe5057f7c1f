import { fireEvent, screen } from '@testing-library/react-native';
import { createResolvable } from '#/core/utils/promises';
import type { PropsOf } from '#/framework/component/types';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { AutoCompleteField } from './auto-complete-field';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const input = () => screen.getByLabelText('Drug');

function show(props: PropsOf<typeof AutoCompleteField>) {
  const shown = renderComponent(<AutoCompleteField caption="Drug" {...props} />);
  fireEvent(input(), 'focus');
  return shown;
}

async function type(text: string, pause = 260) {
  fireEvent.changeText(input(), text);
  await pass(pause);
}

test('a chosen option becomes the value, and typing can go on afterwards', async () => {
  const options = [{ name: 'Aspirin' }, { name: 'Ibuprofen' }];
  const onChange = jest.fn();
  show({ options, onChange, displayField: 'name', optionFormatter: ({ name }: { name: string }) => name });
  await type('SPI');
  fireEvent.changeText(input(), 'SPIR');
  fireEvent.press(screen.getByRole('option'));
  await pass(500);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([options[0]]);
  expect(input()).toHaveDisplayValue('Aspirin');
  expect(screen.queryByRole('option')).toBeNull();

  await type('Aspirin ');
  expect(input().props.value).toBe('Aspirin ');
});

test('a burst of typing is one search, whose late answer is dropped', async () => {
  const slow = createResolvable<string[]>();
  const fetchOptions = jest.fn((text: string) => (text === 'as' ? slow : ['Ibuprofen']));
  show({ fetchOptions });
  await type('A', 100);
  await type('As');
  await type('Ib');
  slow.resolve(['Aspirin']);
  await pass(100);
  expect(fetchOptions.mock.calls).toEqual([['as'], ['ib']]);
  expect(screen.getByRole('option')).toHaveTextContent('Ibuprofen');
});

test('a first list opens on focus with at most 55 rows, and a failing search says so and can be repeated', async () => {
  const all = Array.from({ length: 80 }, (_, index) => `Drug ${index}`);
  const searches = [() => all, () => Promise.reject(new Error('Offline')), () => ['Xanax']];
  show({ minSearchLength: 0, fetchOptions: () => searches.shift()?.() });
  await pass(20);
  expect(screen.getAllByRole('option')).toHaveLength(55);
  await type('x');
  expect(screen.queryByRole('option')).toBeNull();
  expect(screen.getByRole('alert')).toHaveTextContent('Offline');
  fireEvent.press(screen.getByText('Try Again'));
  await pass(60);
  expect(screen.getByRole('option')).toHaveTextContent('Xanax');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('options that come after the typing are offered, until one is chosen', async () => {
  const { rerender } = show({ options: [] });
  const give = async (...options: string[]) => {
    rerender(<AutoCompleteField caption="Drug" options={options} />);
    await pass(60);
  };
  await type('asp');
  expect(screen.queryByRole('option')).toBeNull();
  await give('Aspirin', 'Ibuprofen');
  fireEvent.press(screen.getByRole('option'));
  await give('Aspirin', 'Xanax');
  expect(input()).toHaveDisplayValue('Aspirin');
  expect(screen.queryByRole('option')).toBeNull();
});

test('a press that began on one option chooses that one, though another list comes before it ends', async () => {
  const { rerender } = show({ options: ['Aspirin'] });
  await type('a');
  const pressed = screen.getByRole('option');
  rerender(<AutoCompleteField caption="Drug" options={['Albuterol', 'Aspirin']} />);
  await pass(60);
  expect(screen.getAllByRole('option')).toHaveLength(2);
  fireEvent.press(pressed);
  await pass(60);
  expect(input()).toHaveDisplayValue('Aspirin');
});

const INSURERS = [
  { name: 'Blue Harbor' },
  { name: 'Blue Harbor Plus' },
  { name: 'Cedar Care' },
  { name: 'Cedar Care' },
];

test.each([
  ['blue harbor ', 0, INSURERS[0]],
  ['Blue Harbor Plus', 300, INSURERS[1]],
  ['Blue Harb', 300, undefined],
  ['Cedar Care', 300, undefined],
  ['Elm Mutual', 0, undefined],
])('"%s", left after %d ms, chooses the only option of that name', async (text, pause, chosen) => {
  const onChange = jest.fn();
  const fetchOptions = jest.fn((typed: string) =>
    Promise.resolve(INSURERS.filter(({ name }) => name.toLowerCase().includes(typed))),
  );
  show({ fetchOptions, displayField: 'name', onChange });
  await type(text, pause);
  fireEvent(input(), 'blur');
  await pass(500);
  expect(onChange.mock.lastCall?.[0]).toBe(chosen);
  expect(input()).toHaveDisplayValue(chosen?.name ?? text);
  expect(fetchOptions).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole('option')).toBeNull();
});

test('a text that was not typed is chosen by nobody', async () => {
  const onChange = jest.fn();
  show({ value: 'Aspirin', options: ['Aspirin'], onChange });
  fireEvent(input(), 'blur');
  await pass(500);
  expect(onChange).not.toHaveBeenCalled();
});
