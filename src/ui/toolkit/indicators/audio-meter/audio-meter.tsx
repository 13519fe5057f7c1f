import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { audioMeterStyles } from './audio-meter-styles';

export interface AudioMeterProps extends BaseProps {
  /** From 0 to 100. */
  audioLevel?: number;
  /** In place of the frame's own placement. */
  meterStyle?: StyleValue;
  /** In place of the bar's own placement. */
  levelStyle?: StyleValue;
}

export const AudioMeter = componentFactory(
  'AudioMeter',
  ({ Parent }) =>
    class AudioMeter extends Parent {
      declare readonly props: AudioMeterProps;
      override styleSheet = audioMeterStyles;

      override render(): ReactNode {
        const { audioLevel = 0, meterStyle, levelStyle } = this.props;
        return (
          <View style={this.style('meter', meterStyle ?? 'meterPlacement')} aria-hidden>
            <View
              testID="audioLevel"
              style={this.style('level', levelStyle ?? 'levelPlacement', { height: `${audioLevel}%` })}
            />
          </View>
        );
      }
    },
);
