import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { get } from '#/core/utils/records';
import { getComponentTestID } from '#/core/utils/test-id';
import { toText } from '#/core/utils/text';
import type { StyleValue } from '#/framework/theme/style';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { RadioButtonField } from '#/ui/fields/radio-button/radio-button-field';
import { groupRadioButtonFieldStyles } from './group-radio-button-styles';

/** An option may carry its own `disabled`, `error` and `theme`. */
export interface GroupRadioButtonFieldProps extends FieldProps {
  captionStyle?: StyleValue;
}

/** A caption above one radio button for each option. It holds the chosen option's value. */
export const GroupRadioButtonField = componentFactory(
  'GroupRadioButtonField',
  ({ Parent }) =>
    class GroupRadioButtonField extends Parent {
      declare readonly props: GroupRadioButtonFieldProps;
      override styleSheet = groupRadioButtonFieldStyles;

      /** A practice's questions caption their options with `label`. */
      override getOptionCaption(option: unknown): unknown {
        return super.getOptionCaption(option) ?? get(option, 'label');
      }

      renderRadioButtons(): ReactNode {
        const { defaultValue, theme, viewOnly, inputWrapperStyle, skipFormRegistration } = this.props;
        const current = this.value() ?? defaultValue;
        const options = this.getOptions();
        return this.mapOptions(options, (option, key, index) => {
          const formatted = this.getFormattedOption(option, key, options);
          if (!formatted) return null;
          return (
            <RadioButtonField
              key={`${key} ${toText(formatted.value)}`}
              inputRef={index === 0 ? this.setFieldReference : undefined}
              groupName={this.getFieldName() || this.getComponentID()}
              testID={formatted.testID}
              value={formatted.value === current}
              caption={toText(formatted.caption)}
              disabled={this.isFlagDisabled() || get(option, 'disabled', false)}
              error={this.isComponentFlag('error') || get(option, 'error', false)}
              theme={theme ?? get(option, 'theme')}
              viewOnly={viewOnly}
              skipFormRegistration={skipFormRegistration}
              captionStyle={inputWrapperStyle}
              onChange={(isOn, event) => isOn && this.value(formatted.value, { userInitiated: true, event })}
            />
          );
        });
      }

      override render(): ReactNode {
        const { children, captionStyle } = this.props;
        return super.render(
          <>
            {this.getCaption({ caption: children, style: this.style('caption', captionStyle) })}
            <View
              role="radiogroup"
              aria-label={this.getCaptionText()}
              testID={getComponentTestID('selectbox', this.props)}
            >
              {this.renderRadioButtons()}
            </View>
          </>,
        );
      }
    },
  Field,
);
