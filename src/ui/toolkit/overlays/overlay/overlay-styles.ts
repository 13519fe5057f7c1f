import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

export const overlayStyles = ombrixStyleFactory(() => ({
  internalContainer: { flex: 1 },
  screens: { flex: 1 },
  // Above whatever `zIndex` the screens give themselves.
  overlay: { ...FILL, zIndex: 100_000, overflow: 'hidden' },
  childContainer: FILL,
}));
