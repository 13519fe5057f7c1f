import { componentFactory } from '#/component/component-factory';
import { TextField } from '#/ui/fields/text/text-field';
import type { TextFieldProps } from '#/ui/fields/text/text-field-props';

export const PasswordField = componentFactory(
  'PasswordField',
  ({ Parent }) =>
    class PasswordField extends Parent {
      static defaultProps = {
        caption: 'Password',
        secureTextEntry: true,
        autoCorrect: false,
        name: 'current-password',
      } satisfies Partial<TextFieldProps>;

      override isRemembered(): boolean {
        return false;
      }

      /** A password is kept exactly as it was typed, blanks included. */
      override formatValue(value: unknown): unknown {
        return value;
      }
    },
  TextField,
);
