/*
 * Extends the select box styles with a place for a spinner: out of the normal flow, as tall as the
 * field, two field paddings from the right edge, and letting presses through to what lies beneath.
 */
import { selectBoxFieldStyles } from '#/app/components/field/select-box/select-box-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const autoCompleteFieldStyles = ombrixStyleFactory(
  'app/components/field/auto-complete/auto-complete-styles',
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
