import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { slateStyles } from '#/ui/toolkit/layout/slate/slate-styles';

const LINE = { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' } as const;

export const selectableItemsListStyles = ombrixStyleFactory(
  (theme) => ({
    ADD_COLOR: theme.SUCCESS_COLOR,
    REMOVE_COLOR: theme.ERROR_COLOR,
    ICON_SIZE: 25,
    container: { alignItems: 'stretch', justifyContent: 'flex-start' },
    listHeadLine: {
      ...LINE,
      minHeight: 25,
      paddingHorizontal: theme.DEFAULT_PADDING,
      backgroundColor: theme.GREY01_COLOR,
    },
    listHeadLineText: { fontSize: theme.FONT_SIZE_XXSMALL, color: theme.GREY04_COLOR },
    listItem: { ...LINE, minHeight: 40, paddingHorizontal: theme.DEFAULT_PADDING },
    listItemIcon: { fontSize: theme.ICON_SIZE_XSMALL / 2, color: theme.MAIN_COLOR },
    listItemIconContainer: { marginRight: theme.DEFAULT_PADDING / 2 },
    listItemText: { flex: 1, fontSize: theme.FONT_SIZE_SMALL },
    customRowSeparator: { marginHorizontal: theme.DEFAULT_PADDING },
  }),
  slateStyles,
);
