import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { patientRowBaseStyles } from '#/ui/people/patient-row-base/patient-row-base-styles';

export const patientRowStyles = ombrixStyleFactory(
  (theme) => ({
    controlsContainer: { justifyContent: 'center' },
    iconContainer: { paddingRight: theme.DEFAULT_PADDING },
  }),
  patientRowBaseStyles,
);
