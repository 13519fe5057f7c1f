import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

const CLIPPED_FILL = { ...FILL, overflow: 'hidden' } as const;
const RIGHT_EDGE = { position: 'absolute', top: 0, right: 0, bottom: 0 } as const;

export const drawerStyles = ombrixStyleFactory((theme) => {
  const isWide = theme.IS_TABLET || theme.APP_WIDTH > theme.APP_HEIGHT;
  const DRAWER_WIDTH = (isWide ? 0.35 : 0.8) * theme.APP_WIDTH;
  const CLOSE_BUTTON_WIDTH = theme.FONT_SIZE_MEGA;
  return {
    DRAWER_WIDTH,
    CLOSE_BUTTON_WIDTH,
    fullView: { ...CLIPPED_FILL, zIndex: 300 },
    // The content stays mounted, but out of reach of touches, keyboards and screen readers.
    hidden: { display: 'none' },
    overlay: { ...CLIPPED_FILL, backgroundColor: theme.DRAWER_OVERLAY_COLOR },
    container: { flexDirection: 'column', alignItems: 'stretch', flexGrow: 0 },
    overlayContainer: { ...RIGHT_EDGE, width: theme.APP_WIDTH },
    drawer: { flex: 1, flexDirection: 'column', alignItems: 'stretch', backgroundColor: theme.MAIN_COLOR },
    overlayDrawer: { ...RIGHT_EDGE, width: DRAWER_WIDTH },
    fullScreen: { width: theme.APP_WIDTH },
    closeIcon: { color: theme.GREY01_COLOR, fontSize: theme.ICON_SIZE_SMALL, zIndex: 10 },
    closeButtonContainer: {
      position: 'absolute',
      left: 0,
      top: theme.DEFAULT_TOP_PADDING,
      width: CLOSE_BUTTON_WIDTH,
      height: CLOSE_BUTTON_WIDTH,
      alignItems: 'center',
      justifyContent: 'center',
    },
    closeButtonFullScreen: { top: theme.DEFAULT_TOP_PADDING / 2 },
  };
});
