import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { visitViewPanelStyles } from '#/ui/visits/visit-view-panel/visit-view-panel-styles';

/** As high as its rows, in a page that scrolls it. */
const GROWING = { flexGrow: 1, flexShrink: 0, flexBasis: 'auto' } as const;

export const scheduleListPanelStyles = ombrixStyleFactory(
  () => ({
    container: { ...GROWING, minHeight: 240 },
    contentContainer: { ...GROWING, justifyContent: 'flex-start' },
    dataSourceList: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' },
  }),
  visitViewPanelStyles,
);
