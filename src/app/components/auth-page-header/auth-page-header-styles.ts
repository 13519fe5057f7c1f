import { pageHeaderStyles } from '#/app/components/page-header/page-header-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const authPageHeaderStyles = ombrixStyleFactory(
  'app/components/auth-page-header/auth-page-header-styles',
  (theme) => ({ SILHOUETTE_LOGO: theme.SILHOUETTE_LOGO, logoContainer: { marginTop: 0 } }),
  pageHeaderStyles,
);
