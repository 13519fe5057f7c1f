import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { autoCompleteFieldStyles } from '#/ui/fields/auto-complete/auto-complete-styles';

export const attendeeAutoCompleteFieldStyles = ombrixStyleFactory(
  () => ({
    row: {
      height: 72,
      alignItems: 'stretch',
      paddingVertical: 0,
      paddingHorizontal: 0,
      largeLetters: { height: 'auto', minHeight: 72 },
    },
    patientRow: { flex: 1 },
  }),
  autoCompleteFieldStyles,
);
