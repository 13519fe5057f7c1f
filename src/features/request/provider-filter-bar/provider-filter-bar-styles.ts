import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { filterBarStyles } from '#/ui/fields/filter-bar/filter-bar-styles';

export const providerFilterBarStyles = ombrixStyleFactory(
  () => ({ container: { alignItems: 'center', alignSelf: 'stretch' } }),
  filterBarStyles,
);
