import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';

export const visitTypeRowStyles = ombrixStyleFactory((theme, expandable) => {
  const space = theme.DEFAULT_PADDING;
  return {
    rowContainer: { borderBottomWidth: 1, borderBottomColor: theme.DEFAULT_BORDER_COLOR },
    arrowContainer: {
      ...expandable.arrowContainer,
      right: undefined,
      left: 0,
      width: space,
      height: theme.DEFAULT_ROW_HEIGHT,
    },
    summary: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.DEFAULT_ROW_HEIGHT,
      paddingLeft: space,
      largeLetters: { flexWrap: 'wrap' },
    },
    titles: {
      flex: 1,
      paddingVertical: space / 2,
      paddingRight: space / 2,
      largeLetters: { minWidth: theme.MIN_TEXT_WIDTH },
    },
    name: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XXMEDIUM },
    available: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    unavailable: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    selectButton: { minWidth: 90, marginRight: space, largeLetters: { marginLeft: 'auto', marginBottom: space / 2 } },
    chevronContainer: { width: 50, alignItems: 'center' },
    chevron: { fontSize: theme.ICON_SIZE_XSMALL },
    details: {
      marginLeft: space,
      marginRight: space,
      paddingBottom: space / 2,
      borderTopWidth: theme.ONE_PIXEL,
      borderTopColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    detailHeader: { marginTop: space / 2, fontSize: theme.FONT_SIZE_TINY, color: theme.GREY04_COLOR },
    detailText: { fontSize: theme.FONT_SIZE_XSMALL },
  };
}, expandableRowStyles);
