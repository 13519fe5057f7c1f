import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const scheduleVisitSidebarPanelStyles = ombrixStyleFactory(
  () => ({ container: { flexShrink: 1, flexBasis: 0 } }),
  panelBaseStyles,
);
