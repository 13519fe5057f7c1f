import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const supplyPanelStyles = ombrixStyleFactory(
  () => ({ buttonsContainer: { flexGrow: 1, justifyContent: 'flex-end' } }),
  panelBaseStyles,
);
