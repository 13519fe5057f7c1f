import { componentFactory } from '#/component/component-factory';
import { type FormatStep, formatMoney, parseMoney } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { TextEdit } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

/** What the person typed is text in the units shown; a value that was set from outside is a number. */
export interface MoneyFieldProps extends TextFieldProps<number | string | null> {
  /** Units of a number value for each unit shown: 100 for cents. */
  scalar: number;
}

/** Drops the binary noise that makes 19.99 × 100 a hair less than 1999. */
const tidy = (amount: number) => Number(amount.toPrecision(15));

/** Shows "$1,200.50", and the plain number while it is edited. */
export const MoneyField = componentFactory(
  'MoneyField',
  ({ Parent }) =>
    class MoneyField extends Parent {
      declare readonly props: MoneyFieldProps;
      static defaultProps = { maxLength: 10, keyboardType: 'numeric', scalar: 1 } satisfies Partial<MoneyFieldProps>;

      override hasMask(): boolean {
        return true;
      }

      /** Anything but the number would make the amount unreadable, and so zero. */
      override adjustEdit(edit: TextEdit): TextEdit {
        const inserted = edit.inserted.replace(/[^\d,.-]/g, '');
        const isNumber = /^-?[\d,]*\.?\d*$/.test(edit.head + inserted + edit.tail);
        return { ...edit, inserted: isNumber ? inserted : '' };
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        return super.formatValue(this.convertAmount(value, step, options), step, options);
      }

      private convertAmount(value: unknown, step: FormatStep, { focussed, userInitiated }: FormatOptions): unknown {
        if (typeof value !== 'number' && (typeof value !== 'string' || value === '')) return value;
        const scalar = this.props.scalar || 1;
        const shown = typeof value === 'number' ? tidy(value / scalar) : value;
        // Leaving the field sets its value again, which must not turn an untouched 1999 cents into "19.99".
        if (focussed && (step === 'format' || userInitiated || value === this.value())) return String(shown);
        return step === 'format' ? formatMoney(shown) : tidy(parseMoney(shown) * scalar);
      }
    },
  TextField,
);
