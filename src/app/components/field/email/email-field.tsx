/*
 * A text field preset for e-mail addresses. It changes nothing but defaults, so a caller's own
 * props still win, and it adds no check of the typed text.
 */
import { TextField } from '#/app/components/field/text/text-field';
import type { TextFieldProps } from '#/app/components/field/text/text-field-props';
import { componentFactory } from '#/core/component/component-factory';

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
