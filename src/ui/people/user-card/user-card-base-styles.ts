import { ombrixStyleFactory } from '#/core/theme/style-factory';

/** Each part has an entry for all sizes and one for each size: `name`, `mediumName`. */
export const userCardBaseStyles = ombrixStyleFactory((theme) => ({
  name: { ...theme.FONT_SEMIBOLD, maxWidth: '100%' },
  smallName: { fontSize: theme.FONT_SIZE_SMALL },
  mediumName: { fontSize: theme.FONT_SIZE_XMEDIUM },
  largeName: { fontSize: theme.FONT_SIZE_XXLARGE },

  text: { color: theme.GREY04_COLOR, maxWidth: '100%' },
  smallText: { fontSize: theme.FONT_SIZE_XXSMALL },
  mediumText: { fontSize: theme.FONT_SIZE_XSMALL },
  largeText: { fontSize: theme.FONT_SIZE_SMALL },
  italicText: theme.FONT_ITALIC,
}));
