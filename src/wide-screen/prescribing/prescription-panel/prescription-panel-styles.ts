import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const prescriptionPanelStyles = ombrixStyleFactory(
  () => ({ pharmacy: { paddingHorizontal: 0 }, nestedPanel: { paddingLeft: 0, paddingRight: 0 } }),
  panelBaseStyles,
);
