import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const formStyles = ombrixStyleFactory((theme) => ({
  FIELD_SPACING_X: theme.DEFAULT_FIELD_SPACING,
  FIELD_SPACING_Y: theme.DEFAULT_FIELD_SPACING,
  container: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    alignSelf: 'stretch',
    flexGrow: 0,
    flexShrink: 0,
    tablet: { paddingHorizontal: theme.DEFAULT_TABLET_PADDING },
  },
  nestedContainer: { paddingHorizontal: 0 },
  cell: { flexGrow: 0, flexShrink: 0 },
  hiddenCell: { display: 'none' },
}));
