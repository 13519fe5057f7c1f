/*
 * Lays a form over a full-page background in the theme's main colour, with text in a colour that
 * contrasts with it. basePageStyles is the base that these entries adjust.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { basePageStyles } from './base-page-styles';

/**
 * Pins a layer to all four edges of its parent; as const keeps 'absolute' a literal type, which
 * style typings require.
 */
const COVER = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export const authBasePageStyles = ombrixStyleFactory(
  'app/pages/base/auth-base-page-styles',
  (theme) => {
    const space = theme.DEFAULT_PADDING;
    const color = theme.contrastColor(theme.MAIN_COLOR);
    // The padding of mainContextRoot is 40% of the height above 640: 840 gives 200 * 0.4 = 80,
    // while 600 would give -16 and is held at 0.
    return {
      TERMS_CSS: {
        '*': { textAlign: 'left', verticalAlign: 'middle', fontSize: theme.FONT_SIZE_XSMALL, color },
        div: { display: 'block' },
        'div p': { display: 'block', color },
        'div span': { display: 'inline' },
        'div a': { display: 'inline', whiteSpace: 'pre-wrap', overflowWrap: 'break-word', overflow: 'hidden' },
      },
      pageBackgroundLayout: { ...COVER, zIndex: 0 },
      pageBackgroundContainer: { backgroundColor: theme.MAIN_COLOR },
      pageBackgroundImage: { width: '100%', height: '100%' },
      // A tall screen has the form under the thumb rather than at its top edge.
      mainContextRoot: { paddingTop: Math.max(0, Math.round((theme.APP_HEIGHT - 640) * 0.4)) },
      pageHeader: { paddingTop: theme.DEFAULT_TOP_PADDING, paddingBottom: 0 },
      pageTitleText: { color },
      pageDescriptionText: { color },
      form: {
        marginHorizontal: space,
        borderRadius: 2 * theme.DEFAULT_BORDER_RADIUS,
        overflow: 'hidden',
      },
      tosContainer: { marginTop: space / 2 },
    };
  },
  basePageStyles,
);
