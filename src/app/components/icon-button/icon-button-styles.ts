/*
 * Adds a centred, padded container and a small caption to the icon styles. The caption's top
 * margin is rounded up: a default padding of 10 gives 2.5, hence 3.
 */
import { iconStyles } from '#/app/components/icon/icon-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const INNER_SPACING = 5;

export const iconButtonStyles = ombrixStyleFactory(
  'app/components/icon-button/icon-button-styles',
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
