/*
 * Centres the content of the filter bar and stretches the bar across its parent, on top of the
 * filter bar styles.
 */
import { filterBarStyles } from '#/app/components/filter-bar/filter-bar-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const providerFilterBarStyles = ombrixStyleFactory(
  'app/components/provider-filter-bar/provider-filter-bar-styles',
  () => ({ container: { alignItems: 'center', alignSelf: 'stretch' } }),
  filterBarStyles,
);
