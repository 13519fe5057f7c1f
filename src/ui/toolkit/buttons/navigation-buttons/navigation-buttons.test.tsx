import { screen } from '@testing-library/react-native';
import { StyleSheet, View } from 'react-native';
import { Theme } from '#/core/theme/theme';
import type { PropsOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { NavigationButtons } from './navigation-buttons';

test.each<[PropsOf<typeof NavigationButtons>, number[]]>([
  [{ vertical: true }, [0, 7, 0, 7, 12, 3]],
  [{ vertical: true, dynamicSpacing: false }, [0, 12, 12, 12, 12, 3]],
  [{ reverseOrder: true }, [3, 12, 12, 7, 0, 7]],
])('the gaps between buttons and links with %j', (props, expected) => {
  const { toJSON } = renderComponent(
    <NavigationButtons {...props}>
      <Button />
      {[<Link key="link" />, false]}
      <Button type="link" />
      <Button />
      <View />
      <Button spacing={3} />
    </NavigationButtons>,
  );
  const styles = toJSON().children.map(({ props: { style } }: { props: { style: object } }) =>
    StyleSheet.flatten(style),
  );
  const margin = props.vertical ? 'marginTop' : 'marginLeft';
  expect(styles).toEqual(expected.map((gap) => expect.objectContaining({ [margin]: gap })));
});

test('without buttons there is no empty box', () => {
  expect(renderComponent(<NavigationButtons>{false}</NavigationButtons>).toJSON()).toBeNull();
});

test.each<[PropsOf<typeof Button>[], string[]]>([
  [[{ caption: 'Sign' }, { caption: 'Send' }], ['Sign']],
  [[{ caption: 'Cancel', isAside: true }], []],
  [[{ caption: 'Skip', isAside: true }, { caption: 'Go' }], ['Go']],
  [[{ caption: 'Delete', theme: 'white' }, { caption: 'Save' }], ['Save']],
])('of %j, solid are %j', (buttons, expected) => {
  renderComponent(
    <NavigationButtons>
      {buttons.map((button, index) => (
        <Button key={index} {...button} />
      ))}
    </NavigationButtons>,
  );
  const { MAIN_COLOR } = new Theme().getThemeProperties();
  const captions = screen.getAllByText(/./).filter(({ props }) => StyleSheet.flatten(props.style).color !== MAIN_COLOR);
  expect(captions.map(({ props }) => props.children)).toEqual(expected);
});
