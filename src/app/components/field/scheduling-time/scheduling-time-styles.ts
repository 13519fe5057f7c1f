/*
 * Adds the spacing of the time slots to the select box styles: a quarter padding between them,
 * half a padding above and below.
 */
import { selectBoxFieldStyles } from '#/app/components/field/select-box/select-box-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const schedulingTimeFieldStyles = ombrixStyleFactory(
  'app/components/field/scheduling-time/scheduling-time-styles',
  (theme) => ({
    timeSlots: {
      gap: theme.DEFAULT_PADDING / 4,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      paddingVertical: theme.DEFAULT_PADDING / 2,
    },
  }),
  selectBoxFieldStyles,
);
