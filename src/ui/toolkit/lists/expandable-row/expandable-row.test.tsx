import { screen, userEvent } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { ExpandableRow, type ExpandableRowProps } from './expandable-row';

test.each<[string, ExpandableRowProps, boolean]>([
  ['opens it', {}, true],
  ['closes an open one', { expanded: true }, false],
  ['is refused by onPress', { onPress: () => false }, false],
  ['is refused by onPress later', { onPress: async () => false }, false],
  ['is refused by onExpandChange', { onExpandChange: () => false }, false],
  ['does nothing to a row that is not expandable', { expandable: false }, false],
  ['opens a disabled one without asking onPress', { disabled: true, onPress: () => false }, true],
])('a press %s', async (_, props, expanded) => {
  renderComponent(<ExpandableRow index={3} {...props} />);
  await userEvent.press(screen.getByTestId('rowClick3'));
  expect(screen.queryByTestId('rowClick3')?.props.accessibilityState.expanded ?? false).toBe(expanded);
});

test('a press is recorded and tells the state before it', async () => {
  const onPress = jest.fn();
  const { app } = renderComponent(<ExpandableRow eventID="addDependent" onPress={onPress} />);
  await userEvent.press(screen.getByTestId('rowClick'));
  expect(onPress).toHaveBeenCalledWith(expect.objectContaining({ expanded: false }));
  expect(app.events).toMatchObject([{ action: 'selected', actionTarget: 'addDependent', targetType: 'button' }]);
});
