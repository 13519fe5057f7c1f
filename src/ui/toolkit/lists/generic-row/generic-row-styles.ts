import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const genericRowStyles = ombrixStyleFactory((theme) => ({
  rowContainer: {
    flexDirection: 'column',
    alignItems: 'stretch',
    justifyContent: 'flex-start',
    flexGrow: 0,
    flexShrink: 0,
    overflow: 'hidden',
  },
  rowContainerSelected: { backgroundColor: theme.contrastColor(theme.MAIN_COLOR), zIndex: theme.DRAWER_ZINDEX + 1 },
}));
