import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const userInfoStyles = ombrixStyleFactory((theme) => {
  const color = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 0.75 * theme.DEFAULT_PADDING,
      largeLetters: { flexWrap: 'wrap' },
    },
    details: { flex: 1, alignItems: 'flex-start', largeLetters: { minWidth: theme.MIN_TEXT_WIDTH } },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM, color, maxWidth: '100%' },
    detail: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color, textAlign: 'left', maxWidth: '100%' },
    linkText: { textDecorationLine: 'underline' },
  };
});
