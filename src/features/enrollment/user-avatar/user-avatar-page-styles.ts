import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const userAvatarPageStyles = ombrixStyleFactory(
  'features/enrollment/user-avatar/user-avatar-page-styles',
  (theme) => ({
    avatar: { alignSelf: 'center' },
    removeLink: { alignSelf: 'center', marginTop: theme.DEFAULT_PADDING / 2 },
  }),
);
