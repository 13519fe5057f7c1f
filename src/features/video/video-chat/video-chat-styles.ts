import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';

export const videoChatStyles = ombrixStyleFactory(() => ({
  ...FULL_PAGE_NO_SCROLLING,
  page: { flexGrow: 1, flexDirection: 'column', alignItems: 'stretch' },
}));
