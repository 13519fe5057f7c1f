import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const medicationPanelStyles = ombrixStyleFactory(
  (theme) => ({
    buttons: { marginTop: theme.DEFAULT_PADDING },
    tabs: { flexDirection: 'row', marginBottom: theme.DEFAULT_PADDING },
    tab: {
      flex: 1,
      alignItems: 'center',
      paddingBottom: theme.DEFAULT_PADDING / 4,
      borderBottomWidth: 2,
      borderColor: 'transparent',
    },
    currentTab: { borderColor: theme.MAIN_COLOR },
  }),
  panelBaseStyles,
);
