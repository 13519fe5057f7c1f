import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';

export const cvcLocationModalStyles = ombrixStyleFactory(
  (theme) => ({
    whereText: { ...theme.FONT_SEMIBOLD },
    picture: { width: '100%', height: 150, marginVertical: theme.DEFAULT_PADDING },
  }),
  genericModalStyles,
);
