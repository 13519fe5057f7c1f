import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const medicalInfoPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: FULL_WIDTH,
    titleText: { paddingHorizontal: theme.DEFAULT_PADDING },
    listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    formButtonsDirection: { justifyContent: 'center' },
  }),
  panelBaseStyles,
);
