import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const settingsPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { ...FULL_WIDTH, paddingVertical: theme.DEFAULT_PADDING },
    description: {
      paddingHorizontal: theme.DEFAULT_PADDING,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.GREY05_COLOR,
    },
    notifications: { paddingVertical: 0 },
    form: { padding: 0 },
    button: { paddingTop: theme.DEFAULT_PADDING / 2, paddingHorizontal: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
);
