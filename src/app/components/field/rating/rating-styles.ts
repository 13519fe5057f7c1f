/*
 * Builds on the field styles with a see-through wrapper and a row of stars that spread evenly over
 * the width and wrap to further lines when they do not fit.
 */
import { fieldStyles } from '#/app/components/field/field-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const ratingFieldStyles = ombrixStyleFactory(
  'app/components/field/rating/rating-styles',
  (theme) => ({
    defaultFieldWrapper: { backgroundColor: 'transparent' },
    stars: {
      flexGrow: 1,
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      justifyContent: 'space-evenly',
      paddingVertical: 5,
      paddingHorizontal: theme.DEFAULT_PADDING,
    },
  }),
  fieldStyles,
);
