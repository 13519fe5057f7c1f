import { panelBaseStyles } from '#/app/components/panel-base/panel-base-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const attachmentsPanelStyles = ombrixStyleFactory(
  'app/components/attachments-panel/attachments-panel-styles',
  (theme) => ({ attachments: { paddingVertical: theme.DEFAULT_PADDING / 2 } }),
  panelBaseStyles,
);
