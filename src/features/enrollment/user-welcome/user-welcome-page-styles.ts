import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const userWelcomePageStyles = ombrixStyleFactory((theme) => ({
  avatar: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
}));
