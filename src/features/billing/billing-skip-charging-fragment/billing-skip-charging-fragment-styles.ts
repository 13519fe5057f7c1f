import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const billingSkipChargingFragmentStyles = ombrixStyleFactory(
  'features/billing/billing-skip-charging-fragment/billing-skip-charging-fragment-styles',
  (theme) => ({ form: { flexGrow: 1, padding: theme.DEFAULT_PADDING } }),
);
