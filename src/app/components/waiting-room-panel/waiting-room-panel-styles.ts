/*
 * Adds `emptyIcon`, sized from the theme's icon sizes, to the styles of the visit view panel.
 */
import { visitViewPanelStyles } from '#/app/components/visit-view-panel/visit-view-panel-styles';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const waitingRoomPanelStyles = ombrixStyleFactory(
  'app/components/waiting-room-panel/waiting-room-panel-styles',
  (theme) => ({ emptyIcon: { fontSize: theme.ICON_SIZE_XXLARGE } }),
  visitViewPanelStyles,
);
