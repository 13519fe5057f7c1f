import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const resourcesPanelStyles = ombrixStyleFactory(
  (theme) => ({
    resource: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: theme.DEFAULT_PADDING,
      padding: theme.DEFAULT_PADDING,
    },
    offer: { flexGrow: 1, flexShrink: 1, flexBasis: 0, alignItems: 'center', gap: theme.DEFAULT_PADDING / 2 },
    icon: { fontSize: theme.FONT_SIZE_EPIC / 4, color: theme.MAIN_COLOR },
    title: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_LARGE, textAlign: 'center' },
    description: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  }),
  panelBaseStyles,
);
