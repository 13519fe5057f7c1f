import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const navigationButtonsStyles = ombrixStyleFactory(
  ({ DEFAULT_PADDING, DEFAULT_BUTTON_WIDTH, DEFAULT_TABLET_PADDING }) => ({
    BUTTON_SPACING: 0.5 * DEFAULT_PADDING,
    BUTTON_LINK_SPACING: Math.floor(0.3333 * DEFAULT_PADDING),
    container: { flexGrow: 0, paddingVertical: 1.25 * DEFAULT_PADDING, paddingHorizontal: DEFAULT_PADDING },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' },
    rowChild: { minWidth: DEFAULT_BUTTON_WIDTH, maxWidth: '100%', flexGrow: 1, flexShrink: 0 },
    column: { flexDirection: 'column', alignItems: 'stretch' },
    columnChild: { minWidth: DEFAULT_BUTTON_WIDTH, tablet: { paddingHorizontal: DEFAULT_TABLET_PADDING } },
  }),
);
