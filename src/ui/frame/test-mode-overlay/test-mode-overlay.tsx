import type { ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { testModeOverlayStyles } from './test-mode-overlay-styles';

export interface TestModeOverlayProps extends BaseProps {
  onHide?: (press: { event: GestureResponderEvent }) => unknown;
}

/** The frame around the screen that marks a test account. Only its tab takes touches. */
export const TestModeOverlay = componentFactory(
  'TestModeOverlay',
  ({ Parent }) =>
    class TestModeOverlay extends Parent {
      declare readonly props: TestModeOverlayProps;
      override styleSheet = testModeOverlayStyles;

      onHideTestModeOverlay(event: GestureResponderEvent): void {
        this.callProvidedCallback('onHide', { event });
      }

      override render(): ReactNode {
        return (
          <View style={this.style('container', this.props.style)} pointerEvents="box-none">
            <View style={this.style('frame')} pointerEvents="none" />
            <Touchable
              activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
              testID="hideTestMode"
              style={this.style('tab')}
              onPress={this.onHideTestModeOverlay}
            >
              <AdvancedText style={this.style('text')}>TEST MODE</AdvancedText>
            </Touchable>
          </View>
        );
      }
    },
);
