import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { KEEPS_FOCUS } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { loadFailureStyles } from './load-failure-styles';

export interface LoadFailureProps extends BaseProps {
  /** Why, in the person's language: see `getErrorMessage`. */
  message: string;
  onRetry: () => unknown;
  /** Nothing else stands in the list: fills its place. */
  alone?: boolean;
}

/** Stands where something could not be loaded, so that it doesn't read as empty, and offers another try. */
export const LoadFailure = componentFactory(
  'LoadFailure',
  ({ Parent }) =>
    class LoadFailure extends Parent {
      declare readonly props: LoadFailureProps;
      override styleSheet = loadFailureStyles;

      override render(): ReactNode {
        const { message, onRetry, alone, style } = this.props;
        return (
          <View {...KEEPS_FOCUS} style={this.style('container', alone && 'alone', style)} testID="loadFailure">
            <AdvancedText role="alert" style={this.style('message')}>
              {message}
            </AdvancedText>
            <Button type="link" eventID="retry" caption={this.langTerm('try_again')} onPress={onRetry} />
          </View>
        );
      }
    },
);
