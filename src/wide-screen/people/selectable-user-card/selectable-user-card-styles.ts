import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { userCardBaseStyles } from '#/ui/people/user-card/user-card-base-styles';

export const selectableUserCardStyles = ombrixStyleFactory(
  (theme) => ({
    container: { flexDirection: 'row', alignItems: 'center', padding: theme.DEFAULT_PADDING / 2 },
    lines: { flex: 1, alignItems: 'flex-start' },

    smallAvatarContainer: { paddingRight: theme.DEFAULT_PADDING / 2 },
    mediumAvatarContainer: { paddingRight: 0.75 * theme.DEFAULT_PADDING },
    largeAvatarContainer: { paddingRight: theme.DEFAULT_PADDING },
  }),
  userCardBaseStyles,
);
