/*
 * Styles an alert modal, 500 wide, whose rows hold an icon, a caption and a status text. The
 * status has two looks, completed in the main colour and outstanding in the error colour.
 */
import { alertModalStyles } from '#/app/modals/alert-modal/alert-modal-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

/**
 * In a row the caption has flex 1, so it takes the width that icon and status leave.
 */
export const visitSummaryModalStyles = ombrixStyleFactory(
  'app/modals/provider/visit-summary-modal/visit-summary-modal-styles',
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
