import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const videoPermissionsNoticeStyles = ombrixStyleFactory((theme) => ({
  iconStyle: { paddingLeft: 0.2666 * theme.PAGE_ICON_SIZE },
}));
