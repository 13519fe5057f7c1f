import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const debugStyles = ombrixStyleFactory((theme) => ({
  FIELD_SPACING: theme.DEFAULT_PADDING / 3,
  content: { padding: theme.DEFAULT_PADDING, gap: theme.DEFAULT_PADDING },
  lastError: { gap: theme.DEFAULT_PADDING / 3 },
  loading: { alignItems: 'center', justifyContent: 'center' },
}));
