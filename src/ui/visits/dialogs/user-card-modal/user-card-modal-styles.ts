import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

export const userCardModalStyles = ombrixStyleFactory(
  (theme) => ({
    titleBarTitle: { paddingHorizontal: theme.DEFAULT_PADDING },
    titleBarTitleIcon: { fontSize: theme.ICON_SIZE_LARGE },
    titleBarTitleIconContainer: { marginBottom: theme.DEFAULT_PADDING / 2 },
    iconIssue: { color: theme.ISSUE_COLOR },
    iconError: { color: theme.ERROR_COLOR },
    userCard: { marginBottom: theme.DEFAULT_PADDING / 2 },
  }),
  alertModalStyles,
);
