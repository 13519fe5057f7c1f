import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const pharmacySearchPanelStyles = ombrixStyleFactory(
  () => ({
    container: { flexGrow: 1, flexShrink: 1, flexBasis: 0, paddingLeft: 0, paddingRight: 0 },
  }),
  panelBaseStyles,
);
