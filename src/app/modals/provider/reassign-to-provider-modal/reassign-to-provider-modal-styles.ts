/*
 * Narrows a confirm modal to 400 wide and lays out a search field above a results list of fixed
 * height. Built with confirmModalStyles as the base that these entries adjust.
 */
import { confirmModalStyles } from '#/app/modals/confirm-modal/confirm-modal-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

/**
 * The spacing follows the theme: with a DEFAULT_PADDING of 20, search gets 10 at either side and
 * results 5 above.
 */
export const reassignToProviderModalStyles = ombrixStyleFactory(
  'app/modals/provider/reassign-to-provider-modal/reassign-to-provider-modal-styles',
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
