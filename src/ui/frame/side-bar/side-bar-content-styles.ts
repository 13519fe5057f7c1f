import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const sideBarContentStyles = ombrixStyleFactory((theme) => ({
  // The drawer's close button stands in the strip at the top.
  container: {
    flex: 1,
    width: theme.DEFAULT_SIDE_BAR_WIDTH,
    paddingTop: theme.DEFAULT_TOP_PADDING / 2 + theme.FONT_SIZE_MEGA,
  },
  pageContainer: { flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
  sidebarSpinner: {
    flex: 1,
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    alignItems: 'center',
    justifyContent: 'center',
  },
  containerModalOverride: {
    minWidth: theme.DEFAULT_SIDE_BAR_WIDTH,
    maxWidth: theme.DEFAULT_SIDE_BAR_WIDTH,
    borderRadius: 0,
    borderWidth: 0,
  },
}));
