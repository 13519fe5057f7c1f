import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { modalStyles } from '../modal/modal-styles';

const TITLE_BAR_BUTTON_SIZE = 30;

export const genericModalStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const quarter = Math.round(padding / 4);
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  const corner = 0.1875 * padding;
  return {
    TITLE_BAR_PADDING: quarter,
    CONTENT_PADDING: quarter,
    BUTTON_PADDING: quarter,
    TITLE_BAR_BUTTON_SIZE,
    MODAL_BUTTON_VERTICAL_SPACING: 1,
    /** To spread into the sheet of a dialog that fills the screen. */
    FULL_SCREEN_MODAL_STYLES: {
      container: { flexGrow: 1, alignSelf: 'stretch', borderRadius: 0, paddingTop: theme.DEFAULT_TOP_PADDING },
      contentContainer: { flexGrow: 1 },
      contentScrollView: { flexGrow: 1, maxHeight: theme.SCREEN_HEIGHT },
      contentScrollContainer: { flexGrow: 1 },
    } as const,
    /** To spread into the sheet of a dialog placed with `alignToBottom`. */
    BOTTOM_MODAL_STYLES: { container: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 } },

    titleBar: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: 2 * quarter + theme.FONT_SIZE_XSMALL,
    },
    titleBarTitle: {
      flexShrink: 1,
      alignItems: 'center',
      // Clear of the close button on both sides, so that the title stays centred.
      paddingHorizontal: TITLE_BAR_BUTTON_SIZE + corner,
      paddingTop: 0.75 * padding,
      paddingBottom: padding / 2,
    },
    titleBarTitleText: {
      ...theme.FONT_SEMIBOLD,
      fontSize: theme.FONT_SIZE_XMEDIUM,
      color: theme.textColor(ground),
      textAlign: 'center',
      maxWidth: '100%',
    },
    titleBarTitleIcon: { fontSize: theme.FONT_SIZE_XMEDIUM, color: theme.MAIN_COLOR },
    titleBarTitleIconContainer: { marginBottom: quarter },
    closeButton: { position: 'absolute', top: corner, right: corner },
    closeButtonInternalContainer: {
      width: TITLE_BAR_BUTTON_SIZE,
      height: TITLE_BAR_BUTTON_SIZE,
      minWidth: 0,
      minHeight: 0,
      borderWidth: 0,
      borderRadius: 0,
      paddingHorizontal: 0,
      paddingVertical: 0,
    },
    closeButtonIcon: { fontSize: theme.FONT_SIZE_TINY },

    contentContainer: { flexShrink: 1, paddingHorizontal: padding, paddingBottom: 0.75 * padding },
    // The limit is the scroll view's: on its content it would put the end of a long text out of reach.
    contentScrollView: { flexGrow: 0, flexShrink: 1, maxHeight: theme.MAX_DIALOG_CONTENT_HEIGHT },
    contentScrollContainer: { flexDirection: 'column', alignItems: 'center', justifyContent: 'flex-start' },
    contentText: { ...theme.FONT_REGULAR, fontSize: theme.DEFAULT_FONT_SIZE, maxWidth: '100%' },

    buttonGroupContainer: { alignItems: 'stretch', borderTopWidth: 1, borderTopColor: theme.DEFAULT_BORDER_COLOR },
    buttonGroupContainerSpacer: { backgroundColor: theme.DEFAULT_BORDER_COLOR },
    buttonContainer: { justifyContent: 'center' },
    buttonContainerSpacer: { backgroundColor: theme.DEFAULT_BORDER_COLOR },
    button: { flex: 1, minWidth: 40 },
    buttonInternalContainer: {
      flexGrow: 1,
      minHeight: Math.floor(theme.DEFAULT_BUTTON_HEIGHT * 0.9),
      borderWidth: 0,
      borderRadius: 0,
      paddingHorizontal: quarter,
      paddingVertical: quarter,
    },
    buttonCaption: {},
  };
}, modalStyles);
