import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

export const autoCompleteFieldStyles = ombrixStyleFactory(
  (theme) => ({
    // Left of the clear icon, which shows while the person types.
    spinnerContainer: {
      position: 'absolute',
      top: 0,
      right: 2 * theme.DEFAULT_FIELD_PADDING,
      height: theme.DEFAULT_FIELD_HEIGHT,
      justifyContent: 'center',
      pointerEvents: 'none',
    },
  }),
  selectBoxFieldStyles,
);
