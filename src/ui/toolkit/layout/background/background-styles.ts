import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const backgroundStyles = ombrixStyleFactory((theme) => ({
  container: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: theme.DEFAULT_BG_GRADIENT_HEIGHT,
    pointerEvents: 'none',
  },
  image: { top: 0, opacity: 0.22 },
  gradient: { top: 0 },
}));
