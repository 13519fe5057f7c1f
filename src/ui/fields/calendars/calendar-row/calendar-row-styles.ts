import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';

export const calendarRowStyles = ombrixStyleFactory(
  (theme, row) => ({
    captionLine: {
      justifyContent: 'center',
      height: theme.DEFAULT_FIELD_HEIGHT,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
    },
    caption: { fontSize: theme.FONT_SIZE_SMALL },
    captionWithoutDate: { color: theme.GREY04_COLOR },
    // Beside the caption, also while the calendar is open.
    arrowContainer: { bottom: undefined, height: theme.DEFAULT_FIELD_HEIGHT },
    arrowIconActive: row.arrowIconInactive,
  }),
  expandableRowStyles,
);
