import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { visitViewPanelStyles } from '#/ui/visits/visit-view-panel/visit-view-panel-styles';

export const waitingRoomPanelStyles = ombrixStyleFactory(
  (theme) => ({ emptyIcon: { fontSize: theme.ICON_SIZE_XXLARGE } }),
  visitViewPanelStyles,
);
