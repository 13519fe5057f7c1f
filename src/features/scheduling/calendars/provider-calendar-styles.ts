import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { TIME_COLUMN_WIDTH } from './time-grid/time-grid-styles';

export const providerCalendarStyles = ombrixStyleFactory((theme) => {
  const gap = theme.DEFAULT_PADDING / 4;
  return {
    container: { flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
    content: { flex: 1 },
    controls: { paddingBottom: gap, gap },
    controlRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
    range: { flexDirection: 'row', alignItems: 'center', flexGrow: 1 },
    rangeText: { ...theme.FONT_SEMIBOLD, flexGrow: 1, textAlign: 'center', fontSize: theme.FONT_SIZE_SMALL },
    step: { width: 44, height: 44 },
    // Without it, an empty week would look like a free one.
    hint: { paddingBottom: 2 * gap, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },

    weekdays: {
      flexDirection: 'row',
      paddingLeft: TIME_COLUMN_WIDTH,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
      backgroundColor: theme.GREY01_COLOR,
    },
    weekday: { flex: 1, alignItems: 'center', paddingVertical: gap },
    weekdayName: { fontSize: theme.FONT_SIZE_TINY, color: theme.GREY04_COLOR },
    weekdayNumber: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE },
    today: { color: theme.MAIN_COLOR },
    view: { flex: 1 },
  };
});
