import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const userWelcomePageStyles = ombrixStyleFactory(
  'features/enrollment/user-welcome/user-welcome-page-styles',
  (theme) => ({
    avatar: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
  }),
);
