import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const billingSkipChargingFragmentStyles = ombrixStyleFactory((theme) => ({
  form: { flexGrow: 1, paddingVertical: theme.DEFAULT_PADDING },
}));
