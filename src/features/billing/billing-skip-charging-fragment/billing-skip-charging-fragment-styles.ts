import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const billingSkipChargingFragmentStyles = ombrixStyleFactory((theme) => ({
  form: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
}));
