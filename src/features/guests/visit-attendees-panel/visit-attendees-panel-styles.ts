import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';

export const visitAttendeesPanelStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flex: 1, flexShrink: 1 },
    titleRow: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      largeLetters: { flexWrap: 'wrap' },
      paddingTop: theme.DEFAULT_PADDING / 2,
    },
    titleText: { paddingTop: 0 },
    content: { flexGrow: 1 },
    attendees: { flexGrow: 1, paddingVertical: theme.DEFAULT_PADDING / 2 },
    bottomBar: { alignItems: 'center', paddingVertical: theme.DEFAULT_PADDING / 2 },
  }),
  panelBaseStyles,
);
