import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { iconStyles } from '#/ui/toolkit/pictures/icon/icon-styles';

const INNER_SPACING = 5;

export const iconButtonStyles = ombrixStyleFactory(
  (theme) => ({
    INNER_SPACING,
    internalContainer: { alignItems: 'center', justifyContent: 'center', padding: INNER_SPACING },
    iconContainer: {},
    caption: {
      fontSize: theme.FONT_SIZE_XSMALL,
      marginTop: Math.ceil(theme.DEFAULT_PADDING / 4),
      textAlign: 'center',
    },
  }),
  iconStyles,
);
