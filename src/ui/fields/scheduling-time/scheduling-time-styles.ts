import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { selectBoxFieldStyles } from '#/ui/fields/select-box/select-box-styles';

export const schedulingTimeFieldStyles = ombrixStyleFactory(
  (theme) => ({
    timeSlots: {
      gap: theme.DEFAULT_PADDING / 4,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      paddingVertical: theme.DEFAULT_PADDING / 2,
    },
  }),
  selectBoxFieldStyles,
);
