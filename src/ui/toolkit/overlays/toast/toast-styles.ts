import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const toastStyles = ombrixStyleFactory((theme) => {
  const gap = Math.floor(theme.DEFAULT_PADDING / 4);
  return {
    TOAST_TEXT_COLOR: theme.contrastColor(theme.MAIN_COLOR),
    TOAST_CLOSE_BUTTON_SIZE: theme.ICON_SIZE_XSMALL,

    // Above the modal layer, whichever of the two came first.
    paper: { position: 'absolute', right: 0, zIndex: 1 },
    container: { overflow: 'hidden' },
    toast: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.DEFAULT_TOAST_HEIGHT + theme.DEFAULT_TOP_PADDING,
      paddingTop: theme.DEFAULT_TOP_PADDING,
      paddingHorizontal: 0.6 * theme.DEFAULT_PADDING,
    },
    toastBelowHeader: { minHeight: theme.DEFAULT_TOAST_HEIGHT, paddingTop: 0 },
    textContainer: { flex: 1, paddingVertical: gap },
    text: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
    closeButton: { width: theme.DEFAULT_TOAST_HEIGHT, height: theme.DEFAULT_TOAST_HEIGHT },
    closeButtonContainer: { marginRight: -0.6 * theme.DEFAULT_PADDING },
    actionButton: { maxWidth: '45%', marginLeft: 2 * gap, marginVertical: gap },
    actionButtonInternalContainer: { minHeight: 36, borderWidth: 1, backgroundColor: 'transparent' },
    buttonCaption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL },

    toastError: { backgroundColor: theme.ERROR_COLOR },
    textError: { color: theme.ERROR_TEXT_COLOR },
    actionButtonInternalContainerError: { borderColor: theme.ERROR_TEXT_COLOR },

    toastWarning: { backgroundColor: theme.ISSUE_COLOR },
    textWarning: { color: theme.ISSUE_TEXT_COLOR },
    actionButtonInternalContainerWarning: { borderColor: theme.ISSUE_TEXT_COLOR },

    toastIssue: { backgroundColor: theme.ISSUE_COLOR },
    textIssue: { color: theme.ISSUE_TEXT_COLOR },
    actionButtonInternalContainerIssue: { borderColor: theme.ISSUE_TEXT_COLOR },

    toastSuccess: { backgroundColor: theme.SUCCESS_COLOR },
    textSuccess: { color: theme.SUCCESS_TEXT_COLOR },
    actionButtonInternalContainerSuccess: { borderColor: theme.SUCCESS_TEXT_COLOR },

    toastInfo: { backgroundColor: theme.GREY06_COLOR },
    textInfo: { color: theme.WHITE_COLOR },
    actionButtonInternalContainerInfo: { borderColor: theme.WHITE_COLOR },
  };
});
