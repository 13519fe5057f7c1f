import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const buttonStyles = ombrixStyleFactory((theme) => {
  const { MAIN_COLOR, ALT1_COLOR, ERROR_COLOR, DEFAULT_PADDING } = theme;
  const contrast = theme.contrastColor(MAIN_COLOR);
  const outlined = { backgroundColor: contrast, borderColor: MAIN_COLOR };
  const focussed = {
    backgroundColor: theme.blendColors(contrast, theme.transparentColor(MAIN_COLOR)),
    borderColor: MAIN_COLOR,
  };

  return {
    container: { flexDirection: 'column', alignItems: 'stretch', justifyContent: 'center' },
    internalContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: theme.DEFAULT_BUTTON_HEIGHT,
      paddingVertical: DEFAULT_PADDING / 4,
      paddingHorizontal: DEFAULT_PADDING / 2,
      borderWidth: theme.DEFAULT_BORDER_WIDTH,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    caption: { ...theme.FONT_REGULAR, flexShrink: 1, fontSize: theme.DEFAULT_FONT_SIZE, textAlign: 'center' },
    icon: { fontSize: theme.DEFAULT_BUTTON_ICON_SIZE, textAlign: 'center' },
    iconContainer: {},
    leftIconContainer: {},
    rightIconContainer: {},
    leftIconContainerWithCaption: { marginRight: DEFAULT_PADDING / 4 },
    rightIconContainerWithCaption: { marginLeft: DEFAULT_PADDING / 4 },
    hiddenCaption: { opacity: 0 },
    unavailable: { opacity: 0.4 },
    waitingSpinnerContainer: {
      ...FILL,
      alignItems: 'center',
      justifyContent: 'center',
    },
    linkInternalContainer: { borderWidth: 0, backgroundColor: 'transparent' },

    defaultInternalContainer: { backgroundColor: MAIN_COLOR, borderColor: MAIN_COLOR },
    defaultCaption: { color: theme.textColor(MAIN_COLOR) },
    defaultIcon: { color: theme.textColor(MAIN_COLOR) },
    defaultLinkCaption: { color: MAIN_COLOR },

    whiteInternalContainer: outlined,
    whiteCaption: { color: MAIN_COLOR },
    whiteIcon: { color: MAIN_COLOR },
    whiteLinkCaption: { color: contrast },

    darkInternalContainer: { backgroundColor: ALT1_COLOR, borderColor: ALT1_COLOR },
    darkCaption: { color: theme.textColor(ALT1_COLOR) },
    darkIcon: { color: theme.textColor(ALT1_COLOR) },
    darkLinkCaption: { color: ALT1_COLOR },

    cancelInternalContainer: outlined,
    cancelInternalContainerFocussed: focussed,
    cancelCaption: { color: ERROR_COLOR },
    cancelIcon: { color: ERROR_COLOR },

    errorInternalContainer: { ...outlined, borderColor: ERROR_COLOR },
    errorInternalContainerFocussed: focussed,
    errorCaption: { color: ERROR_COLOR },
    errorIcon: { color: ERROR_COLOR },
    errorLinkCaption: { color: ERROR_COLOR },
  };
});
