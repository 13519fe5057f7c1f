import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const supplyPanelStyles = ombrixStyleFactory(
  'features/prescribing/supply-panel/supply-panel-styles',
  () => ({ buttonsContainer: { flexGrow: 1, justifyContent: 'flex-end' } }),
  panelBaseStyles,
);
