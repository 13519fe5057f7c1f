import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { slateStyles } from '#/ui/toolkit/layout/slate/slate-styles';

export const modalStyles = ombrixStyleFactory((theme) => {
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  const minWidth = theme.SCREEN_WIDTH / 2;
  const minHeight = theme.SCREEN_HEIGHT * 0.05;
  return {
    MODAL_BUTTON_HORIZONTAL_SPACING: 1,
    MINIMUM_MODAL_WIDTH: minWidth,
    MINIMUM_MODAL_HEIGHT: minHeight,
    container: {
      // It gives way to the keyboard and to a low screen.
      flexShrink: 1,
      flexDirection: 'column',
      alignItems: 'stretch',
      justifyContent: 'flex-start',
      backgroundColor: ground,
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
      overflow: 'hidden',
      zIndex: 1,
    },
    containerBorder: {
      borderWidth: 1,
      borderColor: theme.blendColors(ground, theme.transparentColor(theme.GREY02_COLOR)),
    },
    defaultConstraints: { minWidth, minHeight, maxWidth: theme.SCREEN_WIDTH, maxHeight: theme.SCREEN_HEIGHT },
    contentArea: { position: 'absolute', left: 0, top: 0, bottom: 0, right: 1 },
  };
}, slateStyles);
