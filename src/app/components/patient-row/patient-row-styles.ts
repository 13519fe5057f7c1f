/*
 * Adds centred controls to the base row's styles, and one default padding to the right of the
 * icon.
 */
import { patientRowBaseStyles } from '#/app/components/patient-row-base/patient-row-base-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const patientRowStyles = ombrixStyleFactory(
  'app/components/patient-row/patient-row-styles',
  (theme) => ({
    controlsContainer: { justifyContent: 'center' },
    iconContainer: { paddingRight: theme.DEFAULT_PADDING },
  }),
  patientRowBaseStyles,
);
