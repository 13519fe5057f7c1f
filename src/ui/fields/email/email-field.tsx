import { componentFactory } from '#/component/component-factory';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

export const EmailField = componentFactory(
  'EmailField',
  ({ Parent }) =>
    class EmailField extends Parent {
      static defaultProps = {
        caption: 'Email Address',
        keyboardType: 'email-address',
        autoCapitalize: 'none',
        autoCorrect: false,
      } satisfies Partial<TextFieldProps>;
    },
  TextField,
);
