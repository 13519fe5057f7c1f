/*
 * Places clipped, full-size layers over a flexible container; children fill their layer
 * absolutely, so they overlap instead of sharing the space.
 */
import { ombrixStyleFactory } from '#/core/theme/style-factory';

const COVER = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export const overlayStyles = ombrixStyleFactory('app/components/overlay/overlay-styles', () => ({
  internalContainer: { flex: 1 },
  // Above whatever `zIndex` the screens give themselves.
  overlay: { ...COVER, zIndex: 100_000, overflow: 'hidden' },
  childContainer: COVER,
}));
