import { componentFactory } from '#/component/component-factory';
import { digitsOf, toText } from '#/core/utils/text';
import { type FormatStep, formatPhoneGroups } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { TextEdit } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

/** Bare digits, or with its plus a foreign number. No area code begins with 1, so that is the country's and goes. */
function toStoredNumber(text: string): string {
  const digits = digitsOf(text);
  if (text.trimStart().startsWith('+') && !digits.startsWith('1')) return `+${digits}`;
  return digits.replace(/^1(?=\d{10}$)/, '');
}

function toShownNumber(text: string): string {
  const number = toStoredNumber(text);
  if (number.startsWith('+')) return number;
  // Still to be completed: grouped as usual it would pass for another number.
  return number.startsWith('1') ? `1 ${formatPhoneGroups(number.slice(1))}`.trim() : formatPhoneGroups(number);
}

/** Shows 555-010-0199 and holds the bare digits. Too many of them stay, for `validate` to refuse. */
export const PhoneField = componentFactory(
  'PhoneField',
  ({ Parent }) =>
    class PhoneField extends Parent {
      static defaultProps = { caption: 'Phone No', keyboardType: 'phone-pad' } satisfies Partial<TextFieldProps>;

      override hasMask(): boolean {
        return true;
      }

      override adjustEdit(edit: TextEdit): TextEdit {
        return edit.removed.includes('+') ? edit : super.adjustEdit(edit);
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        if (typeof value !== 'string' && typeof value !== 'number') return super.formatValue(value, step, options);
        const write = step === 'format' ? toShownNumber : toStoredNumber;
        return super.formatValue(write(toText(value)), step, options);
      }
    },
  TextField,
);
