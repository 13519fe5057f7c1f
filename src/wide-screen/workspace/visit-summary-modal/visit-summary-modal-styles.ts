import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '#/ui/toolkit/dialogs/alert-modal/alert-modal-styles';

export const visitSummaryModalStyles = ombrixStyleFactory(
  (theme) => ({
    container: { width: 500 },
    row: {
      alignSelf: 'stretch',
      flexDirection: 'row',
      alignItems: 'center',
      gap: theme.DEFAULT_PADDING / 3,
      paddingVertical: theme.DEFAULT_PADDING / 3,
    },
    rowIcon: { fontSize: theme.ICON_SIZE_XSMALL, color: theme.GREY04_COLOR },
    rowCaption: { flex: 1, fontSize: theme.FONT_SIZE_XSMALL },
    completed: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    outstanding: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.ERROR_COLOR },
  }),
  alertModalStyles,
);
