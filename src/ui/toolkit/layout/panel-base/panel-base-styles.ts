import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

/** For a panel of fields: they run from edge to edge, so that their texts stand where the other texts do. */
export const FULL_WIDTH = { paddingLeft: 0, paddingRight: 0 };

export const panelBaseStyles = ombrixStyleFactory((theme) => {
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: {
      flexGrow: 1,
      flexShrink: 0,
      overflow: 'hidden',
      paddingLeft: theme.DEFAULT_PADDING,
      paddingRight: theme.DEFAULT_PADDING,
    },
    titleText: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_XLARGE,
      color: theme.textColor(ground, 6),
      paddingTop: theme.DEFAULT_PADDING / 2,
    },
    listRowSeparator: { height: 1, width: '100%', backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    loadingSpinnerContainer: {
      ...FILL,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: ground,
      zIndex: 1,
    },
  };
});
