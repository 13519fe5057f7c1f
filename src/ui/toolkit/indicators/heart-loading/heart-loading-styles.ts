import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

const CENTRED = { alignItems: 'center', justifyContent: 'center' } as const;

export const heartLoadingStyles = ombrixStyleFactory((theme) => ({
  container: { ...CENTRED, flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
  hearts: { width: 200, height: 200 },
  layer: { ...CENTRED, ...FILL },
  heart1: { fontSize: 180, color: theme.MAIN_COLOR },
  heart2: { fontSize: 180, color: theme.MAIN_COLOR, opacity: 0.5 },
  caption: {
    marginTop: theme.DEFAULT_PADDING,
    paddingHorizontal: theme.DEFAULT_PADDING,
    textAlign: 'center',
    color: theme.MAIN_COLOR,
    fontSize: theme.FONT_SIZE_XMEDIUM,
  },
}));
