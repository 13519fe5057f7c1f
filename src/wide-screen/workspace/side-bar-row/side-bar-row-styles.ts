import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { expandableRowStyles } from '#/ui/toolkit/lists/expandable-row/expandable-row-styles';

export const sideBarRowStyles = ombrixStyleFactory(
  (theme) => ({
    /** For each level. */
    INDENT_SPACING: 0.75 * theme.DEFAULT_PADDING,
    rowContent: { flexDirection: 'row', minHeight: theme.DEFAULT_ROW_HEIGHT / 1.5 },
    rowCollapsed: { alignItems: 'center' },
    rowExpanded: { alignItems: 'center', backgroundColor: theme.transparentColor(theme.MAIN_COLOR, 0.2) },
    icon: { fontSize: theme.ICON_SIZE_XMEDIUM },
    iconContainer: { marginRight: 0.75 * theme.DEFAULT_PADDING },
    caption: { flex: 1, fontSize: theme.FONT_SIZE_SMALL },
    current: { color: theme.MAIN_COLOR },
    messageIcon: { fontSize: theme.FONT_SIZE_EPIC },
  }),
  expandableRowStyles,
);
