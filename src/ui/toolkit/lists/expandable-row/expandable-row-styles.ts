import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericRowStyles } from '#/ui/toolkit/lists/generic-row/generic-row-styles';

export const expandableRowStyles = ombrixStyleFactory(
  (theme) => ({
    rowContent: { flexBasis: 'auto' },
    rowCollapsed: { alignItems: 'stretch' },
    rowExpanded: { flexGrow: 0, flexShrink: 0 },
    arrowContainer: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      width: theme.DEFAULT_PADDING + theme.ICON_SIZE_SMALL / 2,
      alignItems: 'center',
      justifyContent: 'center',
      // It spans the row's height, and would take the presses of controls beneath it.
      pointerEvents: 'none',
    },
    arrowIcon: { fontSize: theme.FONT_SIZE_TINY },
    arrowIconActive: { color: theme.textColor(theme.backgroundColor, 6) },
    arrowIconInactive: { color: theme.textColor(theme.backgroundColor, 3) },
  }),
  genericRowStyles,
);
