import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const addressFieldStyles = ombrixStyleFactory(
  // The parts have their own grounds, and the gaps between them show.
  () => ({
    defaultFieldWrapper: { backgroundColor: 'transparent' },
    authFieldWrapper: { backgroundColor: 'transparent' },
  }),
  fieldStyles,
);
