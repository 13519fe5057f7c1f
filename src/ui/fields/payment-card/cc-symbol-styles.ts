import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const cCSymbolStyles = ombrixStyleFactory('ui/fields/payment-card/cc-symbol-styles', () => ({
  image: { width: 48, height: 30 },
}));
