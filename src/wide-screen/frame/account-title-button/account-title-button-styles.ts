import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const accountTitleButtonStyles = ombrixStyleFactory((theme) => ({
  container: {},
  title: { flexDirection: 'row', alignItems: 'center' },
  titleText: { flexShrink: 1 },
  arrow: { fontSize: theme.FONT_SIZE_SMALL, paddingLeft: theme.DEFAULT_PADDING / 2 },
  arrowActive: { color: theme.MAIN_COLOR },
  menu: {},
}));
