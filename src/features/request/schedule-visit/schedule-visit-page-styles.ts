import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const scheduleVisitPageStyles = ombrixStyleFactory(
  'features/request/schedule-visit/schedule-visit-page-styles',
  (theme) => ({
    notice: {
      alignItems: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
      paddingBottom: theme.DEFAULT_PADDING / 2,
    },
    noticeText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR, textAlign: 'center' },
  }),
);
