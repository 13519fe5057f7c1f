import { genericModalStyles } from '#/app/modals/generic-modal/generic-modal-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const helpModalStyles = ombrixStyleFactory(
  'app/modals/common/help-modal/help-modal-styles',
  // Web content has no width of its own, so the dialog would be as narrow as a dialog can be.
  (theme) => ({ container: { width: theme.APP_WIDTH - theme.DEFAULT_PADDING } }),
  genericModalStyles,
);
