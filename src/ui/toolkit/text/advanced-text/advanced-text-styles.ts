import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const advancedTextStyles = ombrixStyleFactory((theme) => ({
  container: {
    ...theme.FONT_REGULAR,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
    backgroundColor: 'transparent',
  },
}));
