import { act, fireEvent, screen } from '@testing-library/react-native';
import { appState } from '#/phone/device/app-state';
import { replaceFacility } from '#/phone/facility';
import { renderComponent } from '#/testing/render';
import { CheckBoxField } from './check-box/check-box-field';
import { GroupRadioButtonField } from './group-radio-button/group-radio-button-field';
import { RatingField } from './rating/rating-field';
import { SelectBoxField } from './select-box/select-box-field';
import { SliderField } from './slider/slider-field';
import { SwitchField } from './switch/switch-field';
import { YesNoField } from './yes-no/yes-no-field';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const press = (role: string, name: string) => fireEvent.press(screen.getByRole(role, { name }));
const wait = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

test.each([
  ['enabled', {}, [true, 'A', true, 2, 1, true]],
  ['disabled', { disabled: true }, []],
  ['view-only', { viewOnly: true }, []],
])('presses on %s fields', (_name, state, expected) => {
  const values: unknown[] = [];
  const props = { ...state, caption: 'Q', onChange: (value: unknown) => values.push(value) };
  renderComponent(
    <>
      <CheckBoxField {...props} />
      <GroupRadioButtonField {...props} options={['A']} />
      <YesNoField {...props} />
      <RatingField {...props} />
      <SliderField {...props} min={0} max={5} />
      <SwitchField {...props} />
    </>,
  );
  press('checkbox', 'Q');
  for (const name of ['A', 'Yes', '2/5']) press('radio', name);
  press('button', 'Zoom in');
  press('switch', 'Q');
  wait(150);
  expect(values).toEqual(expected);
});

test('a switch that was pressed is reported also from a locked phone, where no timer fires', async () => {
  replaceFacility(appState, { isAway: () => true });
  const onChange = jest.fn();
  renderComponent(<SwitchField caption="Available" onChange={onChange} />);
  press('switch', 'Available');
  await act(async () => {});
  expect(onChange.mock.lastCall?.[0]).toBe(true);
});

test('an open select box marks its choice and can be cleared', () => {
  const onChange = jest.fn();
  renderComponent(<SelectBoxField caption="Plan" options={{ h: 'HMO', p: 'PPO' }} value="p" onChange={onChange} />);
  press('combobox', 'Plan');
  expect(screen.getByRole('option', { selected: true })).toHaveTextContent('PPO');
  press('button', 'Clear');
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([null]);
  expect(screen.queryByRole('option')).toBeNull();
});

test('a slider follows its value, steps exactly up to its end, and reports a run of changes once', () => {
  const onChange = jest.fn();
  const slider = (value: number) => <SliderField min={0} max={0.35} step={0.1} {...{ value, onChange }} />;
  const { app, rerender } = renderComponent(slider(0));
  rerender(slider(0.2));
  expect(screen.getByRole('slider')).toHaveAccessibilityValue({ now: 0.2 });
  for (let count = 0; count < 3; count++) press('button', 'Zoom in');
  wait(1000);
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([0.3, 0.35]);
  expect(app.events.filter(({ targetType }) => targetType === 'slider')).toHaveLength(1);
});
