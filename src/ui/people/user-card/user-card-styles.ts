import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { userCardBaseStyles } from './user-card-base-styles';

export const userCardStyles = ombrixStyleFactory(
  (theme) => ({
    container: { alignItems: 'center', justifyContent: 'center', maxWidth: '100%' },
    name: { textAlign: 'center' },

    smallAvatarContainer: { padding: theme.DEFAULT_PADDING / 4 },
    mediumAvatarContainer: { padding: theme.DEFAULT_PADDING / 3 },
    largeAvatarContainer: { padding: theme.DEFAULT_PADDING / 2 },

    title: { color: theme.GREY04_COLOR },
    smallTitle: { fontSize: theme.FONT_SIZE_XSMALL },
    mediumTitle: { fontSize: theme.FONT_SIZE_SMALL },
    largeTitle: { fontSize: theme.FONT_SIZE_MEDIUM },
  }),
  userCardBaseStyles,
);
