import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const availabilityPanelStyles = ombrixStyleFactory(
  'features/scheduling/availability-panel/availability-panel-styles',
  () => ({ container: { flexShrink: 1, flexBasis: 0, paddingLeft: 0, paddingRight: 0 } }),
  panelBaseStyles,
);
