import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const medicalInfoPanelStyles = ombrixStyleFactory(
  (theme) => ({
    listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    formButtonsDirection: { justifyContent: 'center' },
  }),
  panelBaseStyles,
);
