import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { providerCalendarStyles } from '../provider-calendar-styles';

const FADED = 0.3;

export const availabilityCalendarStyles = ombrixStyleFactory((theme) => {
  const fade = (color: string) => theme.blendColors(theme.WHITE_COLOR, theme.transparentColor(color, FADED));
  return {
    TIME_CELL_HEIGHT: 18,
    block: { borderWidth: 1, borderColor: theme.contrastColor(theme.MAIN_COLOR), overflow: 'hidden' },
    blockContainer: { backgroundColor: fade(theme.PALETTE008_COLOR) },
    blockContainerAvailable: { backgroundColor: fade(theme.PALETTE006_COLOR) },
    blockContainerSchedulable: { backgroundColor: fade(theme.PALETTE002_COLOR) },
    blockContainerAvailableSchedulable: { backgroundColor: fade(theme.PALETTE009_COLOR) },
    blockText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, letterSpacing: -0.5, textAlign: 'center' },
    legend: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: theme.DEFAULT_PADDING / 2,
      paddingHorizontal: theme.DEFAULT_PADDING,
      paddingBottom: theme.DEFAULT_PADDING / 4,
    },
    legendEntry: { flexDirection: 'row', alignItems: 'center', gap: theme.DEFAULT_PADDING / 4 },
    legendColor: { width: 12, height: 12, borderRadius: 6 },
    legendText: { fontSize: theme.FONT_SIZE_XXSMALL },
  };
}, providerCalendarStyles);
