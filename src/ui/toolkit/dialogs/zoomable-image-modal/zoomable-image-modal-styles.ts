import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { genericModalStyles } from '#/ui/toolkit/dialogs/generic-modal/generic-modal-styles';

export const zoomableImageModalStyles = ombrixStyleFactory(
  (theme, generic) => ({
    container: { ...generic.FULL_SCREEN_MODAL_STYLES.container, backgroundColor: theme.WHITE_COLOR },
    photoView: { flex: 1 },
  }),
  genericModalStyles,
);
