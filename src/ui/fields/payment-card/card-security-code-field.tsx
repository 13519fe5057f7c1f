import type { ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { digitsOf } from '#/core/utils/text';
import type { FormatStep } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { Link } from '#/ui/toolkit/buttons/link/link';
import { cardSecurityCodeFieldStyles } from './card-security-code-styles';
import { CVCLocationModal } from './cvc-location-modal';

interface CardSecurityCodeFieldProps extends TextFieldProps {
  /** Before the dialog that tells where the code is printed: false keeps it closed. */
  onWhere?(press: { event?: GestureResponderEvent }): unknown;
}

/** A payment card's security code, with a link that tells where to find it. */
export const CardSecurityCodeField = componentFactory(
  'CardSecurityCodeField',
  ({ Parent }) =>
    class CardSecurityCodeField extends Parent {
      declare readonly props: CardSecurityCodeFieldProps;
      static defaultProps = {
        maxLength: 4,
        keyboardType: 'numeric',
        name: 'cc-csc',
      } satisfies Partial<TextFieldProps>;
      override styleSheet = cardSecurityCodeFieldStyles;

      override isRemembered(): boolean {
        return false;
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        const code = step === 'unformat' && typeof value === 'string' && value ? digitsOf(value) : value;
        return super.formatValue(code, step, options);
      }

      onWhere(event?: GestureResponderEvent): void {
        if (this.callProvidedCallback('onWhere', { event }) !== false) this.pushModal(<CVCLocationModal />);
      }

      override renderIcon(text: string): ReactNode {
        return (
          <>
            {super.renderIcon(text)}
            <Link
              caption={this.langTerm('where_is_code')}
              testID="cvcWhere"
              style={this.style('whereLink')}
              textStyle={this.style('whereText')}
              onPress={this.onWhere}
            />
          </>
        );
      }
    },
  TextField,
);
