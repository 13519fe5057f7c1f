import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const visitHistoryRowStyles = ombrixStyleFactory(
  (theme) => ({
    rowContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingVertical: theme.DEFAULT_PADDING / 2,
      paddingRight: theme.DEFAULT_PADDING / 2,
    },
    icon: { fontSize: theme.ICON_SIZE_LARGE, color: theme.GREY03_COLOR },
    iconContainer: { marginRight: 0.75 * theme.DEFAULT_PADDING },
    details: { flex: 1, alignItems: 'flex-start' },
    reason: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
    line: { fontSize: theme.FONT_SIZE_XSMALL },
  }),
  genericRowStyles,
);
