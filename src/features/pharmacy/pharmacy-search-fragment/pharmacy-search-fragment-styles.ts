import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const pharmacySearchFragmentStyles = ombrixStyleFactory((theme) => ({
  container: { flex: 1 },
  results: { flex: 1 },
  cover: {
    ...FILL,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.transparentColor(theme.WHITE_COLOR, 0.6),
  },
  pharmacyRowModal: { alignSelf: 'stretch', paddingTop: theme.DEFAULT_PADDING, paddingHorizontal: 0 },
  pharmacyCaption: { fontSize: theme.FONT_SIZE_SMALL },
}));
