import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { ButtonBar, type ButtonBarButton } from './button-bar';

const numbered = (...buttons: ButtonBarButton[]) =>
  buttons.map((button, index) => ({ ...button, caption: `${index}` }));
const press = (index: number) => act(async () => fireEvent.press(screen.getByLabelText(`${index}`)));
const toggled = () =>
  screen
    .queryAllByRole(/radio|switch/, { checked: true })
    .map((button) => button.props.accessibilityLabel)
    .join();

test('buttons toggle in groups, by themselves or not at all', async () => {
  const inGroup = { group: 'b', toggleable: true };
  const buttons = numbered({ group: 'a' }, { group: 'a', toggled: true }, inGroup, inGroup, { toggleable: true }, {});
  renderComponent(<ButtonBar buttons={buttons} />);
  const seen = [toggled()];
  for (const index of [0, 0, 3, 2, 4, 5]) {
    await press(index);
    seen.push(toggled());
  }
  expect(seen).toEqual(['1,3,4', '0,3,4', '0,3,4', '0,4', '0,2,4', '0,2', '0,2']);
});

test('an owner that gives `toggled` alone moves the toggle', async () => {
  const onButtonPress = jest.fn();
  const bar = (isOn: boolean) => (
    <ButtonBar buttons={numbered({ toggleable: true, toggled: isOn })} onButtonPress={onButtonPress} />
  );
  renderComponent(bar(false));
  await press(0);
  expect(onButtonPress).toHaveBeenCalledTimes(1);
  expect(toggled()).toBe('');

  screen.rerender(bar(true));
  expect(toggled()).toBe('0');
});

test('either callback can refuse a press', async () => {
  const onButtonPress = jest.fn(async () => false);
  const buttons = numbered({ group: 'a' }, { group: 'a', onPress: async () => false }, { group: 'a' });
  renderComponent(<ButtonBar buttons={buttons} onButtonPress={onButtonPress} />);
  await press(1);
  await press(2);
  expect(onButtonPress.mock.calls).toMatchObject([[{ buttonIndex: 2 }]]);
  expect(toggled()).toBe('0');
});
