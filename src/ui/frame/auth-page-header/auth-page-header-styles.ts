import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';

export const authPageHeaderStyles = ombrixStyleFactory(
  (theme) => ({ SILHOUETTE_LOGO: theme.SILHOUETTE_LOGO, logoContainer: { marginTop: 0 } }),
  pageHeaderStyles,
);
