import { componentFactory } from '#/component/component-factory';
import { digitsOf } from '#/core/utils/text';
import type { FormatStep } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';
import { CCSymbol } from './cc-symbol';

const MOST_DIGITS = 16;

/** Shows 4242 4242 4242 4242 beside the brand's picture, and holds the bare digits. */
export const CardNumberField = componentFactory(
  'CardNumberField',
  ({ Parent }) =>
    class CardNumberField extends Parent {
      static defaultProps = {
        caption: 'Card Number',
        field: 'CCNumber',
        validate: 'required',
        maxLength: 19,
        keyboardType: 'numeric',
        name: 'cc-number',
      } satisfies Partial<TextFieldProps>;

      override isRemembered(): boolean {
        return false;
      }

      override getIcon(text: string): TextFieldProps['icon'] {
        return super.getIcon(text) ?? <CCSymbol cardNumber={text} />;
      }

      override hasMask(): boolean {
        return true;
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        if (typeof value !== 'string' && typeof value !== 'number') return super.formatValue(value, step, options);
        const digits = digitsOf(value).slice(0, MOST_DIGITS);
        const groups = digits.match(/\d{1,4}/g) ?? [];
        return super.formatValue(step === 'format' ? groups.join(' ') : digits, step, options);
      }
    },
  TextField,
);
