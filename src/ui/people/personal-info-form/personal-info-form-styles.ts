import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const personalInfoFormStyles = ombrixStyleFactory(
  'ui/people/personal-info-form/personal-info-form-styles',
  (theme) => ({
    container: { alignSelf: 'stretch' },
    formableWaitingSpinnerContainer: { alignItems: 'center', padding: 2 * theme.DEFAULT_PADDING },
  }),
);
