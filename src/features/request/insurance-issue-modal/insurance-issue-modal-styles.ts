import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

export const insuranceIssueModalStyles = ombrixStyleFactory(
  (theme) => ({
    contactText: { ...theme.FONT_SEMIBOLD, marginTop: 0.75 * theme.DEFAULT_PADDING },
    phoneRow: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: theme.DEFAULT_PADDING / 2 },
    phoneIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
  }),
  alertModalStyles,
);
