import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const monthlyCalendarStyles = ombrixStyleFactory((theme) => {
  const gap = theme.DEFAULT_PADDING / 2;
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  return {
    container: { alignSelf: 'stretch', padding: gap, backgroundColor: ground },

    controls: { flexDirection: 'row', gap, marginBottom: gap },
    controlGroup: {
      // From its content's width, so that a month's name gets more room than a year.
      flexGrow: 1,
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      borderWidth: theme.DEFAULT_BORDER_WIDTH,
      borderColor: theme.DEFAULT_BORDER_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    controlButton: { ...centred, width: 40, height: 44 },
    controlLabel: {
      ...theme.FONT_SEMIBOLD,
      flexGrow: 1,
      flexShrink: 1,
      textAlign: 'center',
      fontSize: theme.FONT_SIZE_XSMALL,
    },

    week: { flexDirection: 'row' },
    weekday: { flex: 1, paddingBottom: gap / 2, textAlign: 'center', fontSize: theme.FONT_SIZE_TINY },
    weekdayText: { color: theme.GREY04_COLOR },

    dayContainer: { ...centred, flex: 1, height: 42, margin: 1, borderRadius: theme.DEFAULT_BORDER_RADIUS },
    inRange: { backgroundColor: theme.transparentColor(theme.MAIN_COLOR) },
    rangeEdge: { backgroundColor: theme.MAIN_COLOR },
    selectedDate: { backgroundColor: theme.transparentColor(theme.MAIN_COLOR, 0.5) },
    day: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.textColor(ground, 3) },
    selectedMonth: { color: theme.textColor(ground, 5) },
    currentDay: { ...theme.FONT_SEMIBOLD, textDecorationLine: 'underline' },
    selectedDateText: { ...theme.FONT_SEMIBOLD, color: theme.textColor(ground, 6) },
    rangeEdgeText: { color: theme.MAIN_TEXT_COLOR },

    waiting: { ...centred, position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, backgroundColor: ground },
  };
});
