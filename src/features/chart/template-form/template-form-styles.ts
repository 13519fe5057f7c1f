import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const templateFormStyles = ombrixStyleFactory((theme) => ({
  signatureContainer: { paddingHorizontal: theme.DEFAULT_PADDING, paddingTop: theme.DEFAULT_PADDING / 2 },
  goneText: { fontSize: theme.FONT_SIZE_SMALL, padding: theme.DEFAULT_PADDING, textAlign: 'center' },
}));
