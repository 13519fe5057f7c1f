import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { slateStyles } from '#/ui/toolkit/layout/slate/slate-styles';

export const pharmacySearchListStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flex: 1, alignItems: 'stretch', justifyContent: 'flex-start' },
    dataSourceList: { flex: 1 },
    dataSourceEmptyList: { alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    dataSourceEmptyListText: { fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },
    dataSourcerSectionHeader: { backgroundColor: theme.GREY01_COLOR },
    sectionHeaderTitle: {
      fontSize: theme.FONT_SIZE_XXSMALL,
      color: theme.GREY04_COLOR,
      paddingHorizontal: theme.DEFAULT_PADDING,
      paddingVertical: theme.DEFAULT_PADDING / 4,
    },
    marker: {
      height: theme.DEFAULT_AVATAR_SIZE_SMALL,
      borderRadius: theme.DEFAULT_AVATAR_SIZE_SMALL / 2,
      borderWidth: 1,
      borderColor: theme.MAIN_COLOR,
      alignItems: 'center',
      justifyContent: 'center',
    },
    markerActive: { backgroundColor: theme.MAIN_COLOR },
    markerIcon: { fontSize: theme.ICON_SIZE_XSMALL, color: theme.MAIN_COLOR },
    markerIconActive: { color: theme.contrastColor(theme.MAIN_COLOR) },
  }),
  slateStyles,
);
