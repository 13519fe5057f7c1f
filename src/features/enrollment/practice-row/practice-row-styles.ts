import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const practiceRowStyles = ombrixStyleFactory(
  (theme, row) => ({
    rowContainer: {
      ...row.rowContainer,
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.DEFAULT_ROW_HEIGHT,
      paddingVertical: theme.DEFAULT_PADDING / 2,
      paddingHorizontal: theme.DEFAULT_PADDING,
    },
    texts: { flex: 1, minWidth: 0, marginRight: theme.DEFAULT_PADDING / 2 },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
    address: { fontSize: theme.FONT_SIZE_XSMALL },
    faded: { color: theme.GREY04_COLOR },
    button: { minWidth: 80 },
  }),
  genericRowStyles,
);
