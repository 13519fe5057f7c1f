import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const loginPageStyles = ombrixStyleFactory((theme) => {
  const space = theme.DEFAULT_PADDING;
  const footText = { color: theme.contrastColor(theme.MAIN_COLOR), fontSize: theme.FONT_SIZE_XSMALL };
  return {
    notice: {
      marginHorizontal: 0.75 * space,
      marginBottom: space / 2,
      padding: (2 * space) / 3,
      borderRadius: 4 * theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: theme.transparentColor(theme.BLACK_COLOR, 0.35),
    },
    noticeText: { color: theme.WHITE_COLOR, fontSize: theme.FONT_SIZE_XSMALL, textAlign: 'center' },
    buttonsEndingInLink: { paddingBottom: space / 3 },
    helpLine: { ...footText, marginTop: 'auto', padding: space, textAlign: 'center' },
    supportNumber: { ...footText, textDecorationLine: 'underline' },
  };
});
