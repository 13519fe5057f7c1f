import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const userAvatarPageStyles = ombrixStyleFactory((theme) => ({
  avatar: { alignSelf: 'center' },
  removeLink: { alignSelf: 'center', marginTop: theme.DEFAULT_PADDING / 2 },
}));
