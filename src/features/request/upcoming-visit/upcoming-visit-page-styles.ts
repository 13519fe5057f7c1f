import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';

export const upcomingVisitPageStyles = ombrixStyleFactory((theme) => ({
  ...FULL_PAGE_NO_SCROLLING,
  dataSourceList: { flex: 1 },
  notice: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: theme.DEFAULT_PADDING / 2,
    padding: theme.DEFAULT_PADDING,
  },
  noticeIcon: { fontSize: theme.ICON_SIZE_XLARGE * 0.75, color: theme.MAIN_COLOR },
  noticeTitle: { fontSize: theme.FONT_SIZE_MEDIUM, textAlign: 'center' },
  noticeMessage: { color: theme.GREY04_COLOR, textAlign: 'center' },
}));
