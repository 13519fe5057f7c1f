/*
 * Styles for the dialog about ringing a patient: a centred column with a semibold status line, a
 * large icon in the main colour and full-width actions. The factory also receives the alert
 * dialog's styles.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

export const sipCallProviderModalStyles = ombrixStyleFactory(
  (theme) => ({
    container: { width: 500 },
    contentContainer: { paddingTop: theme.DEFAULT_PADDING, paddingBottom: theme.DEFAULT_PADDING },
    column: { alignSelf: 'stretch', alignItems: 'center', gap: 0.75 * theme.DEFAULT_PADDING },
    status: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM, textAlign: 'center' },
    phoneIcon: { fontSize: theme.FONT_SIZE_MEGA, color: theme.MAIN_COLOR },
    action: { alignSelf: 'stretch', minHeight: theme.DEFAULT_BUTTON_HEIGHT },
  }),
  alertModalStyles,
);
