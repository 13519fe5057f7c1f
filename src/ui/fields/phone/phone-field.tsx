import { componentFactory } from '#/component/component-factory';
import { digitsOf } from '#/core/utils/text';
import { type FormatStep, formatPhoneGroups } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import { type TextEdit, textAfter } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

const WITH_COUNTRY_CODE = /^1\d{10}$/;

/** Shows 555-010-0199 and holds the bare digits. */
export const PhoneField = componentFactory(
  'PhoneField',
  ({ Parent }) =>
    class PhoneField extends Parent {
      static defaultProps = {
        caption: 'Phone No',
        maxLength: 12,
        keyboardType: 'phone-pad',
      } satisfies Partial<TextFieldProps>;

      override hasMask(): boolean {
        return true;
      }

      /** Autofill and contact cards give "+1 555 010 0199", which the length limit would turn into another number. */
      override adjustEdit(edit: TextEdit): TextEdit {
        const digits = digitsOf(textAfter(edit));
        if (edit.inserted.length < 2 || !WITH_COUNTRY_CODE.test(digits)) return super.adjustEdit(edit);
        return { ...edit, head: '', inserted: digits.slice(1), tail: '' };
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        if (typeof value !== 'string' && typeof value !== 'number') return super.formatValue(value, step, options);
        return super.formatValue(step === 'format' ? formatPhoneGroups(value) : digitsOf(value), step, options);
      }
    },
  TextField,
);
