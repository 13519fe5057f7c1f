import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const settingsPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { paddingVertical: theme.DEFAULT_PADDING },
    description: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY05_COLOR },
    // The panel stands inside this one's own padding.
    notifications: { paddingVertical: 0, paddingLeft: 0, paddingRight: 0 },
    form: { padding: 0 },
    button: { paddingTop: theme.DEFAULT_PADDING / 2 },
  }),
  panelBaseStyles,
);
