import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';

export const reassignToProviderModalStyles = ombrixStyleFactory(
  'features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal-styles',
  () => ({
    container: { width: 400 },
    contentScrollContainer: { alignItems: 'stretch' },
  }),
  confirmModalStyles,
);
