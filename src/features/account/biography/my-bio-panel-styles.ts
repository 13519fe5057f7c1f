import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const myBioPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { ...FULL_WIDTH },
    editor: { height: 400, margin: theme.DEFAULT_PADDING, marginBottom: 0 },
    tiles: {
      flexDirection: 'row',
      gap: theme.DEFAULT_PADDING / 2,
      padding: theme.DEFAULT_PADDING,
      paddingBottom: 0,
    },
    tile: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      height: 160,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: theme.MAIN_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    selectedTile: { backgroundColor: theme.MAIN_COLOR },
  }),
  panelBaseStyles,
);
