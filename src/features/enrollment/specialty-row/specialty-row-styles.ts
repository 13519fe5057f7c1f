import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';

const BADGE_SIZE = 26;

export const specialtyRowStyles = ombrixStyleFactory((theme, row) => {
  const { DEFAULT_PADDING, DEFAULT_FIELD_HEIGHT, MAIN_COLOR } = theme;
  const onHeader = { color: theme.textColor(MAIN_COLOR) };
  return {
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      height: DEFAULT_FIELD_HEIGHT,
      paddingLeft: 2 * DEFAULT_PADDING,
      paddingRight: DEFAULT_PADDING,
      backgroundColor: MAIN_COLOR,
    },
    label: {
      ...theme.FONT_SEMIBOLD,
      ...onHeader,
      flex: 1,
      marginRight: DEFAULT_PADDING / 3,
      fontSize: theme.FONT_SIZE_SMALL,
    },
    badge: {
      minWidth: BADGE_SIZE,
      height: BADGE_SIZE,
      paddingHorizontal: BADGE_SIZE / 4,
      borderRadius: BADGE_SIZE / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.contrastColor(MAIN_COLOR),
    },
    badgeText: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: MAIN_COLOR },
    arrowContainer: {
      ...row.arrowContainer,
      left: DEFAULT_PADDING / 2,
      right: 'auto',
      bottom: 'auto',
      height: DEFAULT_FIELD_HEIGHT,
    },
    arrowIconActive: onHeader,
    arrowIconInactive: onHeader,
    separator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  };
}, expandableRowStyles);
