import { componentFactory } from '#/component/component-factory';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

/** Its value is the text that was typed, not a number. */
export const NumberField = componentFactory(
  'NumberField',
  ({ Parent }) =>
    class NumberField extends Parent {
      static defaultProps = { maxLength: 10, keyboardType: 'numeric' } satisfies Partial<TextFieldProps>;
    },
  TextField,
);
