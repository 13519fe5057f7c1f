import { ombrixStyleFactory } from '#/core/theme/style-factory';

/** For the pages that only tell a guest how things stand. */
export const noticePageStyles = ombrixStyleFactory((theme) => ({
  icon: { fontSize: theme.ICON_SIZE_XLARGE },
  denyIcon: { fontSize: 0.75 * theme.ICON_SIZE_XLARGE, color: theme.RED_COLOR },
  logoHeader: { paddingTop: 0 },
  // The packaged logo is white.
  logo: { height: theme.ICON_SIZE_XLARGE, alignSelf: 'stretch', backgroundColor: theme.MAIN_COLOR },
  ending: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XXLARGE, paddingTop: theme.DEFAULT_PADDING },
  note: { textAlign: 'center', paddingHorizontal: theme.DEFAULT_PADDING },
}));
