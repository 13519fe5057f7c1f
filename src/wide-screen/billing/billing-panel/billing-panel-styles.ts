import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const BillingPanelStyles = ombrixStyleFactory(
  (theme) => ({
    disabled: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    disabledIcon: { fontSize: theme.PAGE_ICON_SIZE, color: theme.GREY03_COLOR },
    disabledText: { textAlign: 'center', marginTop: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
);
