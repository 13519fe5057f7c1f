import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { textFieldStyles } from '#/ui/fields/text/text-styles';

export const cardSecurityCodeFieldStyles = ombrixStyleFactory(
  (theme) => ({
    whereLink: { justifyContent: 'center', paddingHorizontal: theme.DEFAULT_FIELD_PADDING },
    whereText: { fontSize: theme.FONT_SIZE_XSMALL },
  }),
  textFieldStyles,
);
