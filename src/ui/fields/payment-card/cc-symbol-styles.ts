import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const cCSymbolStyles = ombrixStyleFactory(() => ({
  image: { width: 48, height: 30 },
}));
