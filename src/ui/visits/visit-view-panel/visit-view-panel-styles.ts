import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const visitViewPanelStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  return {
    container: { flexGrow: 1, flexShrink: 1, flexBasis: 0, ...FULL_WIDTH },
    contentContainer: { flex: 1, justifyContent: 'center' },
    dataSourceList: { flex: 1 },
    dataSourcerSectionHeader: { backgroundColor: theme.GREY01_COLOR },
    sectionHeaderTitle: {
      fontSize: theme.FONT_SIZE_XXSMALL,
      color: theme.GREY04_COLOR,
      paddingHorizontal: padding,
      paddingVertical: padding / 4,
    },

    emptyContainer: { ...centred, padding },
    emptyIcon: { fontSize: theme.ICON_SIZE_XLARGE, color: theme.GREY03_COLOR },
    emptyTitle: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE, textAlign: 'center', marginTop: padding / 2 },
    emptyMessage: {
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.GREY04_COLOR,
      textAlign: 'center',
      marginTop: padding / 4,
    },

    // Lets presses through, so that another visit can be chosen while one is slow to open.
    openingCover: { backgroundColor: 'rgba(255,255,255,0.6)', pointerEvents: 'none' },
  };
}, panelBaseStyles);
