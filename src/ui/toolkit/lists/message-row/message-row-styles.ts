import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const messageRowStyles = ombrixStyleFactory((theme) => ({
  row: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: theme.DEFAULT_ROW_HEIGHT,
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingVertical: theme.DEFAULT_PADDING / 2,
  },
  rowText: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR, textAlign: 'center' },
  iconContainer: { alignItems: 'center', marginBottom: theme.DEFAULT_PADDING / 2 },
  icon: { fontSize: theme.FONT_SIZE_EPIC / 2, color: theme.GREY03_COLOR },
}));
