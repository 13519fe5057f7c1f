import { ombrixStyleFactory } from '#/core/theme/style-factory';

const CENTERED = { alignItems: 'center', justifyContent: 'center' } as const;
const FILL = { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' } as const;

const circle = (diameter: number) => ({ width: diameter, height: diameter, borderRadius: diameter / 2 });
const badge = (diameter: number, inset: number) => ({ ...circle(diameter), right: inset, bottom: inset });

/** Each part has an entry for all sizes and one for each size: `badge`, `badgeSmall`. */
export const userAvatarStyles = ombrixStyleFactory((theme) => {
  const large = theme.DEFAULT_AVATAR_SIZE_LARGE;
  const medium = theme.DEFAULT_AVATAR_SIZE_MEDIUM;
  const small = theme.DEFAULT_AVATAR_SIZE_SMALL;
  const tiny = theme.DEFAULT_AVATAR_SIZE_TINY;
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  return {
    AVATAR_SIZE_LARGE: large,
    AVATAR_SIZE_MEDIUM: medium,
    AVATAR_SIZE_SMALL: small,
    AVATAR_SIZE_TINY: tiny,
    IMAGE_BG_COLOR: ground,

    container: CENTERED,
    containerLarge: circle(large),
    containerMedium: circle(medium),
    containerSmall: circle(small),
    containerTiny: circle(tiny),

    circle: { ...FILL, ...CENTERED, borderRadius: large, overflow: 'hidden' },
    picture: FILL,

    ring: { ...FILL, borderRadius: large, borderColor: theme.WHITE_COLOR },
    ringLarge: { borderWidth: 4 },
    ringMedium: { borderWidth: 3 },
    ringSmall: { borderWidth: 2 },
    ringTiny: { borderWidth: 2 },

    initials: theme.FONT_LIGHT,
    initialsLarge: { fontSize: theme.FONT_SIZE_XMEGA },
    initialsMedium: { fontSize: theme.FONT_SIZE_LARGE },
    initialsSmall: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM },
    // Two wide letters in a larger size would not fit the circle.
    initialsTiny: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY },

    personLarge: { fontSize: 0.8 * large },
    personMedium: { fontSize: 0.8 * medium },
    personSmall: { fontSize: 0.875 * small },
    personTiny: { fontSize: 0.65 * tiny },

    badge: { ...CENTERED, position: 'absolute', backgroundColor: ground },
    badgeLarge: badge(0.25 * large, 3),
    badgeMedium: badge(0.32 * medium, 1),
    badgeSmall: badge((5 / 12) * small, -2),
    badgeTiny: badge(0.35 * tiny, -2),

    badgeIcon: { color: theme.MAIN_COLOR },
    badgeIconLarge: { fontSize: theme.FONT_SIZE_XMEDIUM },
    badgeIconMedium: { fontSize: theme.FONT_SIZE_SMALL },
    badgeIconSmall: { fontSize: theme.FONT_SIZE_TINY },
    badgeIconTiny: { fontSize: theme.FONT_SIZE_XSMALL },
  };
});
