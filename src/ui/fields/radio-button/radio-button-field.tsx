import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getComponentTestID } from '#/core/utils/test-id';
import { TickField, type TickFieldProps } from '#/ui/fields/tick/tick-field';
import { radioButtonFieldStyles } from './radio-button-styles';

export interface RadioButtonFieldProps extends TickFieldProps {
  /** With it, a press never turns the button off. */
  groupName?: string;
}

/** A round button that holds true or false. For a choice among several, take `GroupRadioButtonField`. */
export const RadioButtonField = componentFactory(
  'RadioButtonField',
  ({ Parent }) =>
    class RadioButtonField extends Parent {
      declare readonly props: RadioButtonFieldProps;
      override styleSheet = radioButtonFieldStyles;

      override canReceiveFocus(): boolean {
        return false;
      }

      /** Inside a group the name comes from an option's caption, and must not cost a question its answer. */
      yieldsName(): boolean {
        return this.getParentField() !== undefined;
      }

      /** Inside a group the group decides, whatever the form has set on its buttons. */
      override isChecked(): boolean {
        return this.getParentField() ? Boolean(this.props.value) : super.isChecked();
      }

      override onPress(event?: unknown): void {
        if (!(this.props.groupName && this.isChecked())) super.onPress(event);
      }

      override render(): ReactNode {
        return super.render(
          this.renderTick({
            role: 'radio',
            testID: getComponentTestID('option', this.props),
            mark: <View style={this.style('dot', { backgroundColor: this.getPartStyle('mark').color })} />,
            captionContainerStyle: this.props.captionStyle,
          }),
        );
      }
    },
  TickField,
);
