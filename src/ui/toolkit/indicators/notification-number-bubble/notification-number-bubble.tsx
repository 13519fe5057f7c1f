import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { notificationNumberBubbleStyles } from './notification-number-bubble-styles';

export interface NotificationNumberBubbleProps extends BaseProps {
  count?: number | null;
  /** One unless given: a count that needs more shows as "9+". */
  maxDigits?: number;
  /** Unless false, nothing shows for a count of zero. */
  hideOnNone?: boolean;
}

/** A count on a tab or an icon. */
export const NotificationNumberBubble = componentFactory(
  'NotificationNumberBubble',
  ({ Parent }) =>
    class NotificationNumberBubble extends Parent {
      declare readonly props: NotificationNumberBubbleProps;
      override styleSheet = notificationNumberBubbleStyles;

      getMaxDigits(): number {
        const { maxDigits } = this.props;
        return maxDigits && Number.isFinite(maxDigits) ? maxDigits : 1;
      }

      getCount(): string {
        const count = this.props.count ?? 0;
        const cap = 10 ** this.getMaxDigits() - 1;
        return count > cap ? `${cap}+` : String(count);
      }

      override render(): ReactNode {
        const { count, hideOnNone = true, style, testID } = this.props;
        if (hideOnNone && !count) return null;
        const size = this.generateStyleNames(null, `size${this.getMaxDigits()}`);
        return (
          <View style={this.style('bubble', size, style)} testID={testID}>
            <AdvancedText style={this.style('text')}>{this.getCount()}</AdvancedText>
          </View>
        );
      }
    },
);
