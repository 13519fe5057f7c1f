import { componentFactory } from '#/component/component-factory';
import { toStoredPhone } from '#/core/domain/contact-details';
import { toText } from '#/core/utils/text';
import { type FormatStep, formatPhoneGroups } from '#/core/validation/formatters';
import type { ValidatorOptions } from '#/core/validation/validators';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { TextEdit } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

/** The beginning of "+44 (0)20", which can't be understood before its zero is closed. */
const OPEN_ZERO = /^(\s*\+.*)(\(0?)$/;

function toShownPhone(text: string): string {
  const number = toStoredPhone(text);
  if (number.startsWith('+')) return number;
  // Still to be completed: grouped as usual it would pass for another number.
  return number.startsWith('1') ? `1 ${formatPhoneGroups(number.slice(1))}`.trim() : formatPhoneGroups(number);
}

/**
 * Shows 555-010-0199 and holds the bare digits. Too many of them stay, for `validate` to refuse. What is stored is good
 * until somebody changes it: a foreign number may lack its plus, another may have an extension.
 */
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
        const text = toText(value);
        const hasExtension = !options.userInitiated && /[a-z]/i.test(text);
        if (!text || hasExtension) return super.formatValue(value, step, options);
        const [, number = text, openZero = ''] = OPEN_ZERO.exec(text) ?? [];
        const phone = step === 'format' ? toShownPhone(number) : toStoredPhone(number);
        return super.formatValue(phone + openZero, step, options);
      }

      override async validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        const stored = this._formatValue(this.props.value, 'unformat');
        return value && value === stored ? undefined : super.validate(value, options);
      }
    },
  TextField,
);
