import { act, fireEvent, screen } from '@testing-library/react-native';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { AttendeeAutoCompleteField } from './attendee-auto-complete-field';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const ANN = { id: 5, first_name: 'Ann Mary', last_name: 'Lee', full_name: 'Ann Mary Lee', email: 'ann@example.test' };
const input = () => screen.getByLabelText('Attendee Name');
const shown = () => String(input().props.value);

function openField() {
  const onValueChange = jest.fn();
  renderComponent(<AttendeeAutoCompleteField options={[ANN]} onValueChange={onValueChange} />);
  fireEvent(input(), 'focus');
  return () => onValueChange.mock.lastCall?.[0];
}
async function type(text: string) {
  fireEvent.changeText(input(), text);
  await pass(300);
}

test('a suggested patient becomes the value, and is shown without the address', async () => {
  const value = openField();
  await type('ann');
  await act(async () => {
    fireEvent.press(screen.getByRole('option'));
  });
  expect([value(), shown()]).toEqual([ANN, 'Ann Lee']);
});

test('the address is asked for once both names are typed, and its placeholder can be deleted', async () => {
  const value = openField();
  await type('eve moss');
  await type('eve moss ');
  expect(shown()).toBe('eve moss (email)');
  await type('eve moss (()');
  expect(shown()).toBe('eve moss (email)');
  await type('eve moss ()');
  expect(shown()).toBe('eve moss');
  await type('eve moss ');
  await type('eve moss (eVe@x.test)');
  expect(shown()).toBe('Eve Moss (eVe@x.test)');
  const eve = { id: '', full_name: 'Eve Moss', first_name: 'Eve', last_name: 'Moss', email: 'eVe@x.test' };
  expect(value()).toEqual(eve);
  fireEvent(input(), 'blur');
  await pass(300);
  expect([value(), shown()]).toEqual([eve, 'Eve Moss (eVe@x.test)']);
});

test.each(['Eve Moss', 'Eve Moss (eve@x)', 'Eve Moss (eve@10.0.0.17)', 'Eve Anne Moss eve@x.test'])(
  '"%s" names nobody once the typing is over, but stays in sight',
  async (text) => {
    const value = openField();
    await type(text);
    const typed = shown();
    fireEvent(input(), 'blur');
    await pass(300);
    expect([value(), shown()]).toEqual([null, typed]);
    fireEvent(input(), 'focus');
    await type('');
    expect(shown()).toBe('');
  },
);
