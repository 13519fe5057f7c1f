import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const advocatePatientPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexShrink: 1, flexBasis: 0, paddingLeft: 0, paddingRight: 0 },
    scroller: { flex: 1 },
    content: { padding: theme.DEFAULT_PADDING / 2 },
    clear: { alignSelf: 'flex-end' },
  }),
  panelBaseStyles,
);
