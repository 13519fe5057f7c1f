import { fieldStyles } from '#/app/components/field/field-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const addressFieldStyles = ombrixStyleFactory(
  'app/components/field/address/address-styles',
  // The parts have their own grounds, and the gaps between them show.
  () => ({
    defaultFieldWrapper: { backgroundColor: 'transparent' },
    authFieldWrapper: { backgroundColor: 'transparent' },
  }),
  fieldStyles,
);
