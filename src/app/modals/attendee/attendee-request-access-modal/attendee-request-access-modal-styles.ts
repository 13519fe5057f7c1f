/*
 * Gives the deny button the theme's error colour, ground and border alike, with the error text
 * colour for its caption. The remaining styles come from the confirm dialog.
 */
import { confirmModalStyles } from '#/app/modals/confirm-modal/confirm-modal-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const attendeeRequestAccessModalStyles = ombrixStyleFactory(
  'app/modals/attendee/attendee-request-access-modal/attendee-request-access-modal-styles',
  (theme) => ({
    contentContainer: { paddingBottom: theme.DEFAULT_PADDING / 4 },
    denyButton: { backgroundColor: theme.ERROR_COLOR, borderColor: theme.ERROR_COLOR },
    denyButtonCaption: { color: theme.ERROR_TEXT_COLOR },
  }),
  confirmModalStyles,
);
