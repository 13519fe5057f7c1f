import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { fieldStyles } from '#/ui/fields/field/field-styles';

export const ratingFieldStyles = ombrixStyleFactory(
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
