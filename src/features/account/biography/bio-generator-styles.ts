import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const bioGeneratorStyles = ombrixStyleFactory((theme) => ({
  container: { flexGrow: 1 },
  marker: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.GREY04_COLOR,
  },
  markerActive: { backgroundColor: theme.MAIN_COLOR },
  markerText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.contrastColor(theme.GREY06_COLOR) },
  markerTextActive: { color: theme.textColor(theme.MAIN_COLOR) },
  finished: { fontSize: theme.ICON_SIZE_SMALL, color: theme.textColor(theme.GREY06_COLOR) },
  add: { alignSelf: 'center', paddingTop: theme.DEFAULT_PADDING },
}));
