import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const personalInfoPanelStyles = ombrixStyleFactory(
  () => ({
    // The form brings its own.
    container: { paddingLeft: 0, paddingRight: 0 },
  }),
  panelBaseStyles,
);
