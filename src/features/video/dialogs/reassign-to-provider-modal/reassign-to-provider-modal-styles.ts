import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';

export const reassignToProviderModalStyles = ombrixStyleFactory(
  () => ({
    container: { width: 400 },
    contentScrollContainer: { alignItems: 'stretch' },
  }),
  confirmModalStyles,
);
