import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const scheduleVisitPageStyles = ombrixStyleFactory((theme) => ({
  notice: {
    alignItems: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING / 2,
  },
  noticeText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR, textAlign: 'center' },
}));
