import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FULL_WIDTH, panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const notificationsPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { ...FULL_WIDTH, flexGrow: 0, paddingVertical: theme.DEFAULT_PADDING },
    description: {
      paddingHorizontal: theme.DEFAULT_PADDING,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.GREY05_COLOR,
    },
    channel: { flexDirection: 'row', alignItems: 'center' },
    switch: { width: 92, flexGrow: 0, flexShrink: 0 },
    target: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
    add: { alignSelf: 'center', paddingTop: theme.DEFAULT_PADDING },
    selectAll: { ...theme.FONT_ITALIC },
  }),
  panelBaseStyles,
);
