import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const advocatePatientPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexShrink: 1, flexBasis: 0, ...FULL_WIDTH },
    scroller: { flex: 1 },
    content: { paddingVertical: theme.DEFAULT_PADDING / 2 },
    clear: { alignSelf: 'flex-end', marginRight: theme.DEFAULT_PADDING / 2 },
  }),
  panelBaseStyles,
);
