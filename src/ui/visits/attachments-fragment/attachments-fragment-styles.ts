import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const attachmentsFragmentStyles = ombrixStyleFactory((theme) => ({
  container: { flexDirection: 'row', flexWrap: 'wrap', gap: theme.DEFAULT_PADDING / 2 },
  messageContainer: {},
  uploadControls: { gap: theme.DEFAULT_PADDING / 2 },
  sizeNote: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR, textAlign: 'center' },
  question: { fontSize: theme.DEFAULT_FONT_SIZE, textAlign: 'center' },
  fileName: { ...theme.FONT_SEMIBOLD, marginTop: theme.DEFAULT_PADDING / 2, maxWidth: '100%' },
}));
