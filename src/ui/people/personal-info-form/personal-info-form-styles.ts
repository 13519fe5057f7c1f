import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const personalInfoFormStyles = ombrixStyleFactory((theme) => ({
  container: { alignSelf: 'stretch' },
  formableWaitingSpinnerContainer: { alignItems: 'center', padding: 2 * theme.DEFAULT_PADDING },
}));
