import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const headerBarStyles = ombrixStyleFactory((theme) => ({
  MENU_ICON_SIZE: theme.ICON_SIZE_MEDIUM,
  container: {
    flexDirection: 'row',
    minHeight: theme.DEFAULT_HEADER_BAR_HEIGHT,
    paddingTop: theme.DEFAULT_TOP_PADDING,
    borderBottomWidth: 1,
    borderBottomColor: theme.DEFAULT_BORDER_COLOR,
  },
  // A large font size needs more.
  side: { minWidth: theme.DEFAULT_HEADER_BAR_HEIGHT + theme.DEFAULT_PADDING / 2, largeLetters: { minWidth: 56 } },
  back: { justifyContent: 'flex-start', paddingLeft: theme.DEFAULT_PADDING },
  menu: { marginLeft: theme.DEFAULT_PADDING / 2 },
  control: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  middle: { flex: 1, justifyContent: 'center' },
  caption: { ...theme.FONT_SEMIBOLD, textAlign: 'center', fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
}));
