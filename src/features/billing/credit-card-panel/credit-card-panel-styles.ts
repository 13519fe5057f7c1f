import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const creditCardPanelStyles = ombrixStyleFactory((theme) => ({
  content: { flexGrow: 1, paddingVertical: theme.DEFAULT_PADDING },
  summary: { flexDirection: 'row', alignItems: 'center', paddingRight: theme.DEFAULT_PADDING },
  number: { flex: 1, marginRight: theme.DEFAULT_PADDING / 2 },
  guarantorCard: { marginBottom: theme.DEFAULT_PADDING / 2 },
}));
