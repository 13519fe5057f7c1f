import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const insurancePanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: FULL_WIDTH,
    emptyState: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    emptyStateIcon: { fontSize: theme.ICON_SIZE_XLARGE, color: theme.GREY04_COLOR },
    emptyStateText: { textAlign: 'center', paddingTop: theme.DEFAULT_PADDING, color: theme.GREY04_COLOR },
  }),
  panelBaseStyles,
);
