import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const visitHistoryPanelStyles = ombrixStyleFactory(
  (theme) => ({
    section: { paddingVertical: theme.DEFAULT_PADDING / 2 },
    heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
    headingText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM },
    headingDate: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    text: { fontSize: theme.FONT_SIZE_SMALL, marginTop: theme.DEFAULT_PADDING / 4 },
    spinner: { alignItems: 'center', padding: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
);
