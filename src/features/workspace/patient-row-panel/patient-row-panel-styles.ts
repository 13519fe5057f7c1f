import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { patientRowBaseStyles } from '#/ui/people/patient-row-base/patient-row-base-styles';

const status = { flexShrink: 0, alignSelf: 'center' } as const;

export const patientRowPanelStyles = ombrixStyleFactory(
  (theme) => ({
    rowContainer: { minHeight: 90, largeLetters: { flexWrap: 'wrap', alignItems: 'center' } },
    rowVerticalContainer: { largeLetters: { minWidth: theme.MIN_TEXT_WIDTH } },
    rowEnd: { largeLetters: { marginLeft: 'auto', minHeight: 40 } },
    registeredStatus: { ...status, fontSize: theme.FONT_SIZE_XSMALL, color: theme.SUCCESS_COLOR },
    pendingStatus: { ...status, fontSize: theme.FONT_SIZE_XSMALL, color: theme.ERROR_COLOR },
    controls: { width: 50, alignItems: 'center', justifyContent: 'center' },
  }),
  patientRowBaseStyles,
);
