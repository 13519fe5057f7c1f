import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const personalInfoPanelStyles = ombrixStyleFactory(
  'features/account/personal-info-panel/personal-info-panel-styles',
  (theme) => ({
    ADD_BUTTON_RADIUS: 24,
    ADD_ICON_COLOR: theme.textColor(theme.MAIN_COLOR),
    // The form brings its own.
    container: { paddingLeft: 0, paddingRight: 0 },
    addDependent: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
);
