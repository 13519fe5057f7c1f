/*
 * Lays the generic row's container out sideways, at least one default row high, with the texts
 * taking the free width. Their `minWidth: 0` lets long texts shrink instead of pushing out the
 * button, which is at least 80 wide.
 */
import { genericRowStyles } from '#/app/components/generic-row/generic-row-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const practiceRowStyles = ombrixStyleFactory(
  'app/components/practice-row/practice-row-styles',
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
