import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { backgroundStyles } from './background-styles';

export interface BackgroundProps extends BaseProps {
  imageStyle?: StyleValue;
  gradientStyle?: StyleValue;
}

/** A backdrop of two layers across the top of its parent. It shows only what the owner's styles give it. */
export const Background = componentFactory(
  'Background',
  ({ Parent }) =>
    class Background extends Parent {
      declare readonly props: BackgroundProps;
      override styleSheet = backgroundStyles;

      override render(): ReactNode {
        const { style, imageStyle, gradientStyle, testID } = this.props;
        return (
          <View style={this.style('container', style)} testID={testID}>
            <View style={this.style('container', 'image', imageStyle)} />
            <View style={this.style('container', 'gradient', gradientStyle)} />
          </View>
        );
      }
    },
);
