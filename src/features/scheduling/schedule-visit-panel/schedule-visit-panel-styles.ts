import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const scheduleVisitPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexShrink: 1, flexBasis: 0, ...FULL_WIDTH },
    views: {
      alignSelf: 'flex-end',
      marginTop: theme.DEFAULT_PADDING / 4,
      marginRight: theme.DEFAULT_PADDING,
      borderWidth: 1,
      borderColor: theme.MAIN_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    list: { flex: 1 },
    hidden: { display: 'none' },
    listContent: { flexGrow: 1 },
  }),
  panelBaseStyles,
);
