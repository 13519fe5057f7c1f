import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { visitViewPanelStyles } from '#/ui/visits/visit-view-panel/visit-view-panel-styles';

export const waitingRoomPanelStyles = ombrixStyleFactory(
  'features/workspace/waiting-room-panel/waiting-room-panel-styles',
  (theme) => ({ emptyIcon: { fontSize: theme.ICON_SIZE_XXLARGE } }),
  visitViewPanelStyles,
);
