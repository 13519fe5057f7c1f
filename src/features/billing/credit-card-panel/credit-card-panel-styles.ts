import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const creditCardPanelStyles = ombrixStyleFactory((theme) => ({
  content: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
  summary: { flexDirection: 'row', alignItems: 'center' },
  number: { flex: 1, marginRight: theme.DEFAULT_PADDING / 2 },
  guarantorCard: { marginBottom: theme.DEFAULT_PADDING / 2 },
}));
