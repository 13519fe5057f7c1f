/*
 * A text field preset for an existing password: hidden entry, no autocorrection, and a formatter
 * that hands the text back untouched. The presets are mere defaults, so a caller can set another
 * caption or `name`.
 */
import { TextField } from '#/app/components/field/text/text-field';
import type { TextFieldProps } from '#/app/components/field/text/text-field-props';
import { componentFactory } from '#/core/component/component-factory';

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

      /** A password is kept exactly as it was typed, blanks included. */
      override formatValue(value: unknown): unknown {
        return value;
      }
    },
  TextField,
);
