import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';

export const attendeeRequestAccessModalStyles = ombrixStyleFactory(
  (theme) => ({
    contentContainer: { paddingBottom: theme.DEFAULT_PADDING / 4 },
    denyButton: { backgroundColor: theme.ERROR_COLOR, borderColor: theme.ERROR_COLOR },
    denyButtonCaption: { color: theme.ERROR_TEXT_COLOR },
  }),
  confirmModalStyles,
);
