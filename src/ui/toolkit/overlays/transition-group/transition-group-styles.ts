import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const transitionGroupStyles = ombrixStyleFactory(() => ({
  container: { flexDirection: 'column', alignItems: 'stretch', justifyContent: 'center' },
}));
