import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const patientProfilePanelStyles = ombrixStyleFactory(
  (theme) => ({
    captionRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    breadcrumbs: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginVertical: 4 },
    breadcrumb: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    breadcrumbIcon: { fontSize: theme.FONT_SIZE_TINY, marginHorizontal: 4 },
    content: { flex: 1 },
    footer: { paddingVertical: theme.DEFAULT_PADDING / 2 },
    confirmedAt: { textAlign: 'center', fontSize: theme.FONT_SIZE_XSMALL },
    itemToConfirm: { ...theme.FONT_SEMIBOLD, textAlign: 'center' },
  }),
  panelBaseStyles,
);
