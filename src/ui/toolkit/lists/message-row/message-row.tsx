import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { messageRowStyles } from './message-row-styles';

export interface MessageRowProps extends BaseProps {
  message?: string | null;
  icon?: IconProps['icon'];
  /** Shows a spinner that carries the message. */
  waiting?: boolean;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  textStyle?: StyleValue;
}

/** Stands in a list or panel that has nothing else to show. */
export const MessageRow = componentFactory(
  'MessageRow',
  ({ Parent }) =>
    class MessageRow extends Parent {
      declare readonly props: MessageRowProps;
      override styleSheet = messageRowStyles;

      override render(): ReactNode {
        const { message, icon, waiting, style, iconStyle, iconContainerStyle, textStyle, testID } = this.props;
        return (
          <View style={this.style('row', style)} testID={testID}>
            {icon && (
              <Icon
                icon={icon}
                style={this.style('icon', iconStyle)}
                containerStyle={this.style('iconContainer', iconContainerStyle)}
              />
            )}
            {waiting ? (
              <LoadingSpinner message={message} />
            ) : (
              <AdvancedText style={this.style('rowText', textStyle)}>{message}</AdvancedText>
            )}
          </View>
        );
      }
    },
);
