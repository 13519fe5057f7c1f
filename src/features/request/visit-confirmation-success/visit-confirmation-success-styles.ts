import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitConfirmationSuccessStyles = ombrixStyleFactory((theme) => ({
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: theme.DEFAULT_PADDING },
  stopwatchContainer: { height: 240, alignItems: 'center', justifyContent: 'center' },
  stopwatch: { fontSize: 150, color: theme.MAIN_COLOR },
  line: { marginVertical: theme.DEFAULT_PADDING / 3, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },
}));
