import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const personalInfoPanelStyles = ombrixStyleFactory(() => ({ container: FULL_WIDTH }), panelBaseStyles);
