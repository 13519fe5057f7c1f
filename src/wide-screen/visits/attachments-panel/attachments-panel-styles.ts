import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const attachmentsPanelStyles = ombrixStyleFactory(
  (theme) => ({ attachments: { paddingVertical: theme.DEFAULT_PADDING / 2 } }),
  panelBaseStyles,
);
