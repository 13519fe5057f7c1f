import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const sideMenuContentStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const color = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: { flex: 1, backgroundColor: theme.MAIN_COLOR },
    content: { paddingTop: theme.DEFAULT_TOP_PADDING },
    header: { padding, gap: padding },
    row: {
      minHeight: 52,
      flexDirection: 'row',
      alignItems: 'center',
      paddingHorizontal: padding / 2,
      borderColor: theme.transparentColor(color),
    },
    borderedRow: { borderTopWidth: theme.DEFAULT_BORDER_WIDTH },
    onCallRow: { minHeight: 60, paddingHorizontal: padding },
    iconArea: { flex: 1, alignItems: 'center' },
    icon: { fontSize: theme.ICON_SIZE_SMALL, color },
    titleArea: { flex: 6, flexDirection: 'row', alignItems: 'center', paddingLeft: padding / 4 },
    title: { ...theme.FONT_REGULAR, flex: 4, fontSize: theme.FONT_SIZE_SMALL, color },
    waiting: { ...FILL, alignItems: 'center', justifyContent: 'center' },
    arrow: { fontSize: theme.ICON_SIZE_XSMALL, color },
  };
});
