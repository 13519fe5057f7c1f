import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const creditCardPanelStyles = ombrixStyleFactory(
  'features/billing/credit-card-panel/credit-card-panel-styles',
  (theme) => ({
    content: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
    summary: { flexDirection: 'row', alignItems: 'center' },
    number: { flex: 1, marginRight: theme.DEFAULT_PADDING / 2 },
    guarantorCard: { marginBottom: theme.DEFAULT_PADDING / 2 },
  }),
);
