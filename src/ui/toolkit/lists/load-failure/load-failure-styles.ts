import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const loadFailureStyles = ombrixStyleFactory((theme) => ({
  container: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingTop: theme.DEFAULT_PADDING / 2,
  },
  alone: { flexGrow: 1 },
  message: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.ERROR_COLOR, textAlign: 'center' },
}));
