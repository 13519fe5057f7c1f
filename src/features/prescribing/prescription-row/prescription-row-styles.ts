import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const prescriptionRowStyles = ombrixStyleFactory(
  (theme) => ({
    rowContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingVertical: theme.DEFAULT_PADDING / 2,
    },
    kindIconContainer: { marginRight: 0.75 * theme.DEFAULT_PADDING },
    kindIcon: { fontSize: theme.ICON_SIZE_XMEDIUM, color: theme.MAIN_COLOR },
    details: { flex: 1 },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
    line: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    directions: { fontSize: theme.FONT_SIZE_XSMALL },
    removeIcon: { color: theme.ERROR_COLOR },
    openIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
  }),
  genericRowStyles,
);
