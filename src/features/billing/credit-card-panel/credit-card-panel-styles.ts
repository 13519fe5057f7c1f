import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const creditCardPanelStyles = ombrixStyleFactory((theme) => ({
  content: { flexGrow: 1, paddingVertical: theme.DEFAULT_PADDING },
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: theme.DEFAULT_PADDING,
    largeLetters: { flexWrap: 'wrap', justifyContent: 'flex-end', gap: theme.DEFAULT_PADDING / 2 },
  },
  // The end of the number tells the cards apart.
  number: { flex: 1, marginRight: theme.DEFAULT_PADDING / 2, largeLetters: { flexBasis: '100%', marginRight: 0 } },
  guarantorCard: { marginBottom: theme.DEFAULT_PADDING / 2 },
}));
