import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const tableViewStyles = ombrixStyleFactory((theme) => ({
  FIELD_SPACING_X: theme.DEFAULT_FIELD_SPACING,
  FIELD_SPACING_Y: theme.DEFAULT_FIELD_SPACING,
  container: {
    flexGrow: 0,
    flexShrink: 0,
    tablet: { paddingLeft: theme.DEFAULT_TABLET_PADDING, paddingRight: theme.DEFAULT_TABLET_PADDING },
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', alignContent: 'flex-start' },
  cell: { flexGrow: 0, flexShrink: 0 },
}));
