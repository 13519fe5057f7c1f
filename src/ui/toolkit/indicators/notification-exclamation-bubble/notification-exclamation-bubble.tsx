import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { notificationExclamationBubbleStyles } from './notification-exclamation-bubble-styles';

/** A "!" on a tab or an icon. */
export const NotificationExclamationBubble = componentFactory(
  'NotificationExclamationBubble',
  ({ Parent }) =>
    class NotificationExclamationBubble extends Parent {
      override styleSheet = notificationExclamationBubbleStyles;

      override render(): ReactNode {
        return (
          <View style={this.style('bubble', 'size1', this.props.style)} testID={this.props.testID}>
            <AdvancedText style={this.style('text')}>!</AdvancedText>
          </View>
        );
      }
    },
);
