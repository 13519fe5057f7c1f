import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LayoutContainer } from '#/ui/toolkit/layout/layout-container/layout-container';
import type { DemoPage } from './demo-pages/component-demo-page';
import type { DemoOptions } from './demo-renderer';

/** A column with the standard gaps. */
export const Stack = componentFactory(
  'DemoStack',
  ({ Parent }) =>
    class DemoStack extends Parent {
      override resolveProps(props: this['props']): this['props'] {
        return super.resolveProps({
          direction: 'vertical',
          spacing: this.getTheme().getThemeProperties().DEFAULT_PADDING,
          ...props,
        });
      }
    },
  LayoutContainer,
);

/** A button's caption, which tells what the next press does, and the options that the press sets. */
export type Control = readonly [caption: string, changes: DemoOptions];

export function iconAndCaptionControls(showIcons: boolean, showCaptions: boolean): Control[] {
  return [
    [showIcons ? 'Hide Icons' : 'Show Icons', { showIcons: !showIcons }],
    [showCaptions ? 'Hide Captions' : 'Show Captions', { showCaptions: !showCaptions }],
  ];
}

export function renderControls(page: DemoPage, controls: readonly Control[]): ReactNode {
  const gap = page.styleProp('BUTTON_SPACING');
  return (
    <View style={page.style('borderBottomContainer', { flexDirection: 'row', flexWrap: 'wrap', gap })}>
      {controls.map(([caption, changes], position) => (
        <Button
          key={position}
          caption={caption}
          style={page.style('expand')}
          onPress={() => page.updateOptions(changes)}
        />
      ))}
    </View>
  );
}
