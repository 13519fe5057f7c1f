/*
 * Takes the generic sheet's full-screen container, puts a white ground under it and lets the photo
 * view fill the space.
 */
import { genericModalStyles } from '#/app/modals/generic-modal/generic-modal-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const zoomableImageModalStyles = ombrixStyleFactory(
  'app/modals/common/zoomable-image-modal/zoomable-image-modal-styles',
  (theme, generic) => ({
    container: { ...generic.FULL_SCREEN_MODAL_STYLES.container, backgroundColor: theme.WHITE_COLOR },
    photoView: { flex: 1 },
  }),
  genericModalStyles,
);
