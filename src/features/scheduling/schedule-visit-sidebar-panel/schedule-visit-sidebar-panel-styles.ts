import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const scheduleVisitSidebarPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexShrink: 1, flexBasis: 0, ...FULL_WIDTH },
    titleText: { paddingHorizontal: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
);
