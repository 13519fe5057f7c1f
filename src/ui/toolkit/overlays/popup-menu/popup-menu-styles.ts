import { ombrixStyleFactory } from '#/core/theme/style-factory';

const MAX_MENU_HEIGHT = 250;

export const popupMenuStyles = ombrixStyleFactory((theme) => {
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const itemHeight = theme.DEFAULT_ROW_HEIGHT / 2;

  return {
    MAX_MENU_HEIGHT,
    MENU_ITEM_HEIGHT: itemHeight,
    container: { maxHeight: MAX_MENU_HEIGHT, overflow: 'hidden', backgroundColor: background },
    contentContainer: { flexShrink: 1 },
    popupInternalContainer: { padding: 0 },
    item: {
      flexDirection: 'row',
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'flex-start',
      height: itemHeight,
    },
    itemDisabled: {},
    itemIconContainer: { width: 52 },
    itemIcon: { fontSize: theme.FONT_SIZE_XHUGE },
    itemCaption: {
      ...theme.FONT_REGULAR,
      flexShrink: 1,
      fontSize: theme.FONT_SIZE_XXMEDIUM,
      color: theme.textColor(background, 6),
      paddingRight: theme.DEFAULT_PADDING / 2,
    },
    itemCaptionWithoutIcon: { paddingLeft: theme.DEFAULT_PADDING / 2 },
    itemCaptionDisabled: { color: theme.textColor(background, 3) },
  };
});
