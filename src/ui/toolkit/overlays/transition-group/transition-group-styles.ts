import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const transitionGroupStyles = ombrixStyleFactory(
  'ui/toolkit/overlays/transition-group/transition-group-styles',
  () => ({ container: { flexDirection: 'column', alignItems: 'stretch', justifyContent: 'center' } }),
);
