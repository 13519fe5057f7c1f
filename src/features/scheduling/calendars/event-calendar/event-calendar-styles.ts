import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { providerCalendarStyles } from '../provider-calendar-styles';

export const eventCalendarStyles = ombrixStyleFactory((theme) => {
  const line = { borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR } as const;
  return {
    HOUR_CELL_HEIGHT: 60,
    EVENT_HEIGHT: 25,
    modes: { flexDirection: 'row', marginLeft: theme.DEFAULT_PADDING },
    event: {
      justifyContent: 'flex-start',
      paddingLeft: 2,
      overflow: 'hidden',
      borderLeftWidth: 1,
      borderBottomWidth: 1,
      borderLeftColor: theme.MAIN_COLOR,
      borderBottomColor: theme.contrastColor(theme.MAIN_COLOR),
      backgroundColor: theme.blendColors(theme.WHITE_COLOR, theme.transparentColor(theme.MAIN_COLOR, 0.2)),
    },
    completedEvent: { backgroundColor: theme.GREY02_COLOR },
    eventText: { fontSize: theme.FONT_SIZE_TINY, letterSpacing: -0.3 },
    // Seven columns on a narrow phone, and the minutes must not be cut off.
    weekEventText: { fontSize: (theme.FONT_SIZE_TINY * 5) / 6 },
    longEventText: { fontSize: theme.FONT_SIZE_XXSMALL, letterSpacing: 0, paddingLeft: theme.DEFAULT_PADDING / 4 },

    monthWeekdays: { paddingLeft: 0 },
    month: { flex: 1 },
    monthWeek: { ...line, flexDirection: 'row', borderBottomWidth: 1 },
    monthDay: { ...line, flex: 1, minHeight: 120, borderLeftWidth: 1 },
    monthDayNumber: {
      alignSelf: 'flex-end',
      alignItems: 'center',
      justifyContent: 'center',
      width: 32,
      height: 32,
      borderRadius: 16,
      marginBottom: theme.DEFAULT_PADDING / 4,
    },
    monthToday: { backgroundColor: theme.MAIN_COLOR },
    monthDayText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    monthDayTextShown: { ...theme.FONT_SEMIBOLD, color: theme.GREY06_COLOR },
    monthTodayText: { color: theme.MAIN_TEXT_COLOR },
    moreText: { fontSize: theme.FONT_SIZE_TINY, color: theme.MAIN_COLOR, paddingLeft: 2 },
  };
}, providerCalendarStyles);
