import { componentFactory } from '#/component/component-factory';
import type { FormatStep } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { TextEdit } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';

const ZIP_PLUS_FOUR = /^\s*(\d{5})[- ]?(\d{4})\s*$/;

/** Shows 78701-1234 and holds the nine digits. Any other postal code stays as it is. */
export const ZipCodeField = componentFactory(
  'ZipCodeField',
  ({ Parent }) =>
    class ZipCodeField extends Parent {
      override hasMask(): boolean {
        return true;
      }

      /** A hyphen at the end can be deleted alone: nothing puts it back. */
      override adjustEdit(edit: TextEdit): TextEdit {
        return edit.tail ? super.adjustEdit(edit) : edit;
      }

      override formatValue(value: unknown, step: FormatStep, options: FormatOptions): unknown {
        const written = step === 'format' ? '$1-$2' : '$1$2';
        const text = typeof value === 'string' ? value.replace(ZIP_PLUS_FOUR, written) : value;
        return super.formatValue(text, step, options);
      }
    },
  TextField,
);
