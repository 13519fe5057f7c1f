import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const reportsPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: FULL_WIDTH,
    spinner: { padding: 2 * theme.DEFAULT_PADDING },
    report: { paddingTop: theme.DEFAULT_PADDING },
    name: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_XXLARGE,
      paddingHorizontal: theme.DEFAULT_PADDING,
      paddingBottom: theme.DEFAULT_PADDING / 2,
    },
    lastRun: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR, textAlign: 'center' },
  }),
  panelBaseStyles,
);
