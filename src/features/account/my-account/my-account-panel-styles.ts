import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const myAccountPanelStyles = ombrixStyleFactory((theme) => {
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
    scrolled: { flexGrow: 1 },
    filling: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
    person: { fontSize: theme.FONT_SIZE_LARGE, ...theme.FONT_LIGHT, padding: theme.DEFAULT_PADDING },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingVertical: theme.DEFAULT_PADDING / 2,
      paddingHorizontal: theme.DEFAULT_PADDING,
      borderBottomWidth: theme.ONE_PIXEL,
      borderBottomColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    iconBox: {
      width: 42,
      height: 42,
      borderWidth: 1,
      borderColor: theme.MAIN_COLOR,
      borderRadius: 5,
      alignItems: 'center',
      justifyContent: 'center',
    },
    icon: { color: theme.MAIN_COLOR, fontSize: theme.ICON_SIZE_SMALL },
    texts: {
      flex: 1,
      paddingHorizontal: 0.75 * theme.DEFAULT_PADDING,
      largeLetters: { paddingHorizontal: theme.DEFAULT_PADDING / 2 },
    },
    caption: {
      fontSize: theme.FONT_SIZE_MEDIUM,
      color: theme.textColor(ground, 6),
      largeLetters: { fontSize: theme.FONT_SIZE_XXMEDIUM },
    },
    description: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR },
    arrow: { color: theme.GREY04_COLOR, fontSize: theme.ICON_SIZE_XSMALL },
  };
});
