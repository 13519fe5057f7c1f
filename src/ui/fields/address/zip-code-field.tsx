import { componentFactory } from '#/component/component-factory';
import { type FormatStep, joinZipPlusFour } from '#/core/validation/formatters';
import type { FormatOptions } from '#/ui/fields/field/field-props';
import type { TextEdit } from '#/ui/fields/text/text-edit';
import { TextField } from '#/ui/fields/text/text-field';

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
        const separator = step === 'format' ? '-' : '';
        const text = typeof value === 'string' ? joinZipPlusFour(value, separator) : value;
        return super.formatValue(text, step, options);
      }
    },
  TextField,
);
