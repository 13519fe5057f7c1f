import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const notificationNumberBubbleStyles = ombrixStyleFactory((theme) => ({
  bubble: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING / 10,
    borderRadius: theme.DEFAULT_PADDING,
    backgroundColor: theme.MAIN_COLOR,
  },
  // At least, so that larger text widens the circle and is not cut.
  size1: { minWidth: 20, minHeight: 20 },
  size2: { minWidth: 26, minHeight: 26 },
  text: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY, color: theme.MAIN_TEXT_COLOR },
}));
