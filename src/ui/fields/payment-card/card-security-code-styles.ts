import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { textFieldStyles } from '#/ui/fields/text/text-styles';

export const cardSecurityCodeFieldStyles = ombrixStyleFactory(
  'ui/fields/payment-card/card-security-code-styles',
  (theme) => ({
    whereLink: { justifyContent: 'center', paddingHorizontal: theme.DEFAULT_FIELD_PADDING },
    whereText: { fontSize: theme.FONT_SIZE_XSMALL },
  }),
  textFieldStyles,
);
