import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { basePageStyles } from './base-page-styles';

const SMALL_PHONE_HEIGHT = 640;

export const authBasePageStyles = ombrixStyleFactory((theme) => {
  const { DEFAULT_PADDING: space, APP_WIDTH: width } = theme;
  const contrast = theme.contrastColor(theme.MAIN_COLOR);
  const spareHeight = Math.max(0, theme.APP_HEIGHT - SMALL_PHONE_HEIGHT);
  const termsText = {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_XSMALL,
    textAlign: 'left',
    color: theme.GREY06_COLOR,
  };
  return {
    TERMS_CSS: {
      'html,body,> *': termsText,
      'div p': { ...termsText, margin: 0, padding: 0 },
      'a:link,a:visited': { color: theme.MAIN_COLOR, textDecoration: 'underline', overflowWrap: 'break-word' },
    },

    pageBackgroundLayout: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, overflow: 'hidden' },
    pageBackgroundContainer: { backgroundColor: theme.MAIN_COLOR },
    pageBackgroundImage: { width: '100%', height: '100%' },
    halo: {
      position: 'absolute',
      width: 1.2 * width,
      height: 1.2 * width,
      borderRadius: width,
      backgroundColor: theme.transparentColor(contrast, 0.05),
    },
    upperHalo: { top: -0.6 * width, right: -0.5 * width },
    lowerHalo: { bottom: -0.65 * width, left: -0.55 * width },

    // On a tall screen the form lies under the thumb; on a small one it must fit.
    mainContextRoot: { paddingTop: Math.round(0.35 * spareHeight) },
    pageHeader: { paddingTop: theme.DEFAULT_TOP_PADDING, paddingBottom: 0 },
    pageTitleText: { ...theme.FONT_REGULAR, color: contrast },
    pageDescriptionText: { color: contrast },

    /** The card. What is to be read or typed stands on it, whatever the practice's colour. */
    form: {
      marginHorizontal: 0.75 * space,
      paddingTop: space / 3,
      borderRadius: 4 * theme.DEFAULT_BORDER_RADIUS,
      overflow: 'hidden',
      backgroundColor: contrast,
      boxShadow: `0 12px 32px ${theme.transparentColor(theme.BLACK_COLOR, 0.22)}`,
    },
    tosContainer: { marginTop: space / 2 },
    formButtonContainer: { paddingTop: space, paddingBottom: space },
    linksUnderForm: { paddingTop: space / 2, paddingBottom: 0 },
  };
}, basePageStyles);
