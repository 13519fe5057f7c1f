import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const insuranceFormStyles = ombrixStyleFactory((theme) => ({
  container: { alignSelf: 'stretch' },
  descriptionContainer: { paddingHorizontal: theme.DEFAULT_PADDING, paddingBottom: theme.DEFAULT_PADDING },
  DESCRIPTION_RULES: { body: { textAlign: 'center', fontSize: theme.FONT_SIZE_SMALL } },
  AGREEMENT_RULES: { body: { textAlign: 'left', fontSize: theme.FONT_SIZE_SMALL } },
  formableWaitingSpinnerContainer: { alignItems: 'center', padding: 2 * theme.DEFAULT_PADDING },
  statusContainer: { alignItems: 'center', paddingTop: theme.DEFAULT_PADDING },
}));
