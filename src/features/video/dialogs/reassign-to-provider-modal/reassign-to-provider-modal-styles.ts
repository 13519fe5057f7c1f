import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { confirmModalStyles } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal-styles';

export const reassignToProviderModalStyles = ombrixStyleFactory(
  'features/video/dialogs/reassign-to-provider-modal/reassign-to-provider-modal-styles',
  (theme) => ({
    container: { width: 400 },
    contentContainer: { paddingHorizontal: 0, paddingBottom: 0 },
    contentScrollContainer: { alignItems: 'stretch' },
    search: { marginHorizontal: theme.DEFAULT_PADDING / 2 },
    results: { height: 240, flexShrink: 1, marginTop: theme.DEFAULT_PADDING / 4 },
    list: { flex: 1 },
    selectedRow: { backgroundColor: theme.GREY01_COLOR },
  }),
  confirmModalStyles,
);
