import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const videoPermissionsNoticeStyles = ombrixStyleFactory(
  'features/video/video-permissions-notice/video-permissions-notice-styles',
  (theme) => ({ iconStyle: { paddingLeft: 0.2666 * theme.PAGE_ICON_SIZE } }),
);
