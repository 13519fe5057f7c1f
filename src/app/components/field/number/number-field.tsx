import { TextField } from '#/app/components/field/text/text-field';
import type { TextFieldProps } from '#/app/components/field/text/text-field-props';
import { componentFactory } from '#/core/component/component-factory';

/** Its value is the text that was typed, not a number. */
export const NumberField = componentFactory(
  'NumberField',
  ({ Parent }) =>
    class NumberField extends Parent {
      static defaultProps = { maxLength: 10, keyboardType: 'numeric' } satisfies Partial<TextFieldProps>;
    },
  TextField,
);
