import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const scheduledVisitsStyles = ombrixStyleFactory((theme) => ({
  row: { flexDirection: 'row', alignItems: 'center', height: 100 },
  separator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  avatarColumn: { width: 70, alignItems: 'center' },
  avatar: { width: 50, height: 50, borderRadius: 25 },
  lines: { flex: 1 },
  name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL },
  detail: { fontSize: theme.FONT_SIZE_XXSMALL, color: theme.GREY04_COLOR },
  action: { width: 80 },
  actionCaption: { fontSize: theme.FONT_SIZE_TINY },
  joinColumn: { width: 120 },
  joinButton: { backgroundColor: theme.SUCCESS_COLOR, borderColor: theme.SUCCESS_COLOR },
}));
