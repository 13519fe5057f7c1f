import { ombrixStyleFactory } from '#/core/theme/style-factory';

const PAGER_BAR_TAB_BORDER_WIDTH = 3;

export const pagerBarStyles = ombrixStyleFactory((theme) => {
  const { GREY06_COLOR: ground, DEFAULT_PADDING: padding, DEFAULT_NAVIGATION_BAR_SIZE: size } = theme;
  const inset = 0.2 * padding;
  const quiet = theme.textColor(ground, 4);
  const strong = theme.textColor(ground);

  return {
    PAGER_BAR_BG_COLOR: ground,
    PAGER_BAR_TAB_BORDER_WIDTH,
    container: { alignItems: 'stretch', justifyContent: 'flex-start' },
    horizontalContainer: { flexDirection: 'row', height: size },
    verticalContainer: { flexDirection: 'column', width: Math.round((size * 20) / 19) },
    horizontalButtonContainer: { flexShrink: 1 },
    horizontalButtonContainerCrowded: { flexGrow: 1 },
    tabButton: {
      flexGrow: 1,
      flexDirection: 'column',
      paddingHorizontal: inset,
      paddingVertical: inset,
      borderWidth: 0,
      borderRadius: 0,
      backgroundColor: ground,
    },
    horizontalTabButton: { paddingHorizontal: padding },
    horizontalTabButtonCrowded: { paddingHorizontal: inset },
    verticalTabButton: { paddingVertical: padding },
    // The unseen border on top keeps the content centred.
    horizontalTabButtonActive: {
      borderTopWidth: PAGER_BAR_TAB_BORDER_WIDTH,
      borderBottomWidth: PAGER_BAR_TAB_BORDER_WIDTH,
      borderTopColor: 'transparent',
      borderBottomColor: theme.MAIN_COLOR,
    },
    tabIcon: { fontSize: theme.FONT_SIZE_LARGE, color: quiet },
    tabIconActive: { color: strong },
    tabIconContainer: { marginRight: 0 },
    tabCaption: { fontSize: theme.FONT_SIZE_SMALL, color: quiet },
    tabCaptionCrowded: { fontSize: theme.FONT_SIZE_TINY },
    verticalTabCaption: { fontSize: theme.FONT_SIZE_TINY },
    tabCaptionActive: { color: strong },
    tail: { flex: 1, backgroundColor: ground },
  };
});
