import { PixelRatio } from 'react-native';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const visitRowStyles = ombrixStyleFactory((theme) => {
  const gap = theme.DEFAULT_PADDING / 2;
  const detail = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XXSMALL, color: theme.GREY04_COLOR };
  // The avatar and one word of the date. In large letters that and the buttons are too wide for one line.
  const minWidth = 60 + 95 * PixelRatio.getFontScale();
  return {
    ROW_ICON_SIZE: 18,
    DECLINE_ROW_ICON_SIZE: 20,
    GREY_COLOR: theme.GREY03_COLOR,

    rowContainer: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignContent: 'center',
      alignItems: 'center',
      minHeight: 90,
      paddingLeft: theme.DEFAULT_PADDING,
      paddingRight: gap,
    },
    avatar: { alignSelf: 'center' },
    summary: { flex: 1, minWidth, flexDirection: 'row', alignItems: 'center', paddingVertical: gap },
    lines: { flex: 1, marginLeft: gap },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL },
    detail,
    timeLine: { flexDirection: 'row', alignItems: 'flex-start' },
    time: { ...detail, flexShrink: 1 },
    scheduledTime: { color: theme.MAIN_COLOR },
    scheduledIcon: { fontSize: theme.FONT_SIZE_XXSMALL, color: theme.MAIN_COLOR },
    scheduledIconContainer: { marginRight: gap / 3, marginTop: 2 },
    shortWait: { color: theme.SUCCESS_COLOR },
    longWait: { color: theme.ERROR_COLOR },

    actions: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
    action: { minWidth: 52, minHeight: 48, justifyContent: 'center' },
    actionContent: { paddingHorizontal: 4 },
    actionIcon: { height: 22, justifyContent: 'center' },
    actionCaption: { fontSize: theme.FONT_SIZE_TINY, marginTop: 2 },
    unusableCaption: { color: theme.GREY04_COLOR },

    tag: { marginLeft: gap / 2, paddingVertical: 3, paddingHorizontal: 8, borderRadius: theme.DEFAULT_BORDER_RADIUS },
    tagText: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY },
    inVisitTag: { backgroundColor: theme.MAIN_COLOR },
    inVisitTagText: { color: theme.MAIN_TEXT_COLOR },
    incompleteTag: { backgroundColor: theme.ERROR_COLOR },
    incompleteTagText: { color: theme.ERROR_TEXT_COLOR },
  };
}, genericRowStyles);
