import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const quickVisitCardStyles = ombrixStyleFactory((theme) => ({
  row: { height: theme.DEFAULT_ROW_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  compactRow: { height: 60 },
  thumbColumn: { width: 90, paddingLeft: 10 },
  compactThumbColumn: { width: 70, paddingLeft: 0, paddingRight: 10 },
  thumb: { width: theme.THUMB_SIZE, height: theme.THUMB_SIZE, borderRadius: theme.THUMB_RADIUS },
  texts: { flexGrow: 1, flexShrink: 1 },
  name: { ...theme.FONT_SEMIBOLD },
  detail: { fontSize: theme.FONT_SIZE_XSMALL },
  iconColumn: { width: 50, alignItems: 'center' },
  icon: { fontSize: theme.FONT_SIZE_XLARGE, color: theme.MAIN_COLOR },
}));
