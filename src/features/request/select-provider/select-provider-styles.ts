import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';

export const selectProviderStyles = ombrixStyleFactory((theme) => ({
  ...FULL_PAGE_NO_SCROLLING,
  dataSourceList: { flex: 1 },
  providerRow: { minHeight: theme.DEFAULT_ROW_HEIGHT },
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  noticeIcon: { color: theme.MAIN_COLOR, fontSize: 0.88 * theme.FONT_SIZE_EPIC },
  noticeText: { marginVertical: theme.DEFAULT_PADDING, fontSize: theme.FONT_SIZE_XMEDIUM, textAlign: 'center' },
}));
