import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';

export const authPageHeaderStyles = ombrixStyleFactory(
  'ui/frame/auth-page-header/auth-page-header-styles',
  (theme) => ({ SILHOUETTE_LOGO: theme.SILHOUETTE_LOGO, logoContainer: { marginTop: 0 } }),
  pageHeaderStyles,
);
