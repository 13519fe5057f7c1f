/*
 * Builds the styles shared by the demo pages from the theme, next to those of the base pages. The
 * pages ask for them by name, as in page.style('iconRow'), so a name changed here must change
 * there too.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { basePageStyles } from '#/ui/frame/base-pages/base-page-styles';

/**
 * iconBox is as wide as the font size of icon, 30, so the names beside the icons start at the same
 * place.
 */
export const demoStyles = ombrixStyleFactory(
  (theme) => ({
    pageContentContainer: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
    demoPageContainer: { flexGrow: 1 },
    expand: { flexGrow: 1, flexShrink: 1 },
    borderBottomContainer: { flexGrow: 0, marginBottom: theme.DEFAULT_PADDING },
    onWhite: { backgroundColor: 'white' },
    containerBackground: { backgroundColor: theme.GREY01_COLOR },

    colorRow: { height: 50, padding: 10, justifyContent: 'center' },
    colorText: {
      color: 'white',
      textShadowColor: 'black',
      textShadowOffset: { width: -1, height: 1 },
      textShadowRadius: 1,
    },

    iconList: { paddingHorizontal: theme.DEFAULT_PADDING, backgroundColor: theme.GREY05_COLOR },
    iconRow: { height: 50, marginTop: 10, flexDirection: 'row', alignItems: 'center', gap: 10 },
    icon: { fontSize: 30, color: 'white' },
    iconBox: { width: 30 },
    iconText: { color: 'white', fontSize: theme.FONT_SIZE_XSMALL },
  }),
  basePageStyles,
);
