import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';

export const helpModalStyles = ombrixStyleFactory(
  // Web content has no width of its own, so the dialog would be as narrow as a dialog can be.
  (theme) => ({ container: { width: theme.APP_WIDTH - theme.DEFAULT_PADDING } }),
  genericModalStyles,
);
