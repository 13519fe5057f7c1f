import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { StyleValue } from '#/framework/theme/style';
import { Popup, type PopupProps } from '#/ui/toolkit/overlays/popup/popup';
import { tooltipStyles } from './tooltip-styles';

export interface TooltipProps extends PopupProps {
  caption?: string | null;
  captionStyle?: StyleValue;
  /** For the view around the caption. */
  containerStyle?: StyleValue;
}

/** A short text beside its anchor. Touches pass through it. */
export const Tooltip = componentFactory(
  'Tooltip',
  ({ Parent }) =>
    class Tooltip extends Parent {
      declare readonly props: TooltipProps;
      static defaultProps = { pointerEvents: 'none' } satisfies Partial<TooltipProps>;
      override styleSheet = tooltipStyles;

      override render(): ReactNode {
        const { caption, captionStyle, containerStyle } = this.props;
        return super.render(
          <View role="tooltip" style={this.style('tooltipContainer', containerStyle)}>
            <Text style={this.style('tooltipCaption', captionStyle)}>{caption?.replaceAll('\r', '\n')}</Text>
          </View>,
        );
      }
    },
  Popup,
);
