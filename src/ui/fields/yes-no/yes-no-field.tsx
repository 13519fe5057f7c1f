import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { noe } from '#/core/utils/records';
import { guessBooleanFromString } from '#/core/utils/values';
import type { StyleValue } from '#/framework/theme/style';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { Button, type ButtonTheme } from '#/ui/toolkit/buttons/button/button';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { yesNoFieldStyles } from './yes-no-styles';

export interface YesNoFieldProps extends FieldProps<boolean> {
  /** False makes "Yes" the filled button at all times. */
  toggle?: boolean;
  yesCaption?: string | null;
  noCaption?: string | null;
  /** Shows a spinner in place of the buttons. */
  waiting?: boolean;
  containerStyle?: StyleValue;
  buttonStyle?: StyleValue;
  buttonInternalContainerStyle?: StyleValue;
  captionStyle?: StyleValue;
}

/** A question with the buttons "No" and "Yes". It holds false, true, or null until it is answered. */
export const YesNoField = componentFactory(
  'YesNoField',
  ({ Parent }) =>
    class YesNoField extends Parent {
      declare readonly props: YesNoFieldProps;
      override styleSheet = yesNoFieldStyles;

      override canReceiveFocus(): boolean {
        return false;
      }

      onYesPress(): void {
        this.value(true, { userInitiated: true });
      }

      onNoPress(): void {
        this.value(false, { userInitiated: true });
      }

      private isChosen(answer: boolean): boolean {
        const value = this.value();
        return !noe(value) && guessBooleanFromString(value) === answer;
      }

      private getButtonTheme(answer: boolean): ButtonTheme {
        if (this.isComponentFlag('error')) return 'error';
        return this.isChosen(answer) || (answer && this.props.toggle === false) ? 'default' : 'white';
      }

      private renderButton(answer: boolean): ReactNode {
        const { testID, waiting, viewOnly, yesCaption, noCaption } = this.props;
        const word = answer ? 'Yes' : 'No';
        return (
          <Button
            role="radio"
            aria-checked={this.isChosen(answer)}
            eventID={word.toLowerCase()}
            testID={testID ? testID + word : word.toLowerCase()}
            caption={(answer ? yesCaption : noCaption) || this.langTerm(answer ? 'yes' : 'no')}
            theme={this.getButtonTheme(answer)}
            disabled={waiting || viewOnly || this.isFlagDisabled()}
            style={this.style('button', this.props.buttonStyle, waiting && 'hiddenButton')}
            internalContainerStyle={this.style('buttonInternalContainer', this.props.buttonInternalContainerStyle)}
            onPress={answer ? this.onYesPress : this.onNoPress}
          />
        );
      }

      override render(): ReactNode {
        const { children, captionStyle, containerStyle, waiting } = this.props;
        return super.render(
          <>
            {this.getCaption({ caption: children, style: this.style('caption', captionStyle) })}
            <View role="radiogroup" aria-label={this.getCaptionText()} style={this.style('container', containerStyle)}>
              {this.renderButton(false)}
              {this.renderButton(true)}
              {waiting && (
                <View style={this.style('spinnerContainer')}>
                  <LoadingSpinner size="small" />
                </View>
              )}
            </View>
          </>,
        );
      }
    },
  Field,
);
