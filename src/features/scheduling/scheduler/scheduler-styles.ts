import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const schedulerStyles = ombrixStyleFactory((theme) => ({
  container: { paddingVertical: theme.DEFAULT_PADDING / 2 },
  button: { marginTop: theme.DEFAULT_PADDING / 2, marginHorizontal: theme.DEFAULT_PADDING },
  nobodyFound: { paddingVertical: theme.DEFAULT_PADDING / 2, paddingHorizontal: theme.DEFAULT_PADDING },
  nobodyFoundTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },
  nobodyFoundHint: { fontSize: theme.FONT_SIZE_XSMALL },
}));
