import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const selectPracticePageStyles = ombrixStyleFactory((theme) => ({
  stateLine: {
    fontSize: theme.DEFAULT_FONT_SIZE,
    textAlign: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING,
  },
  results: { flexGrow: 1 },
  notice: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  noticeText: { textAlign: 'center', color: theme.GREY04_COLOR },
}));
