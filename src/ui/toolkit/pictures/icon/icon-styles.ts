import { ICON_FONT_FAMILY } from '#/core/icons/glyph-maps';
import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const iconStyles = ombrixStyleFactory((theme) => ({
  container: { alignItems: 'center', justifyContent: 'center' },
  icon: {
    fontSize: theme.ICON_SIZE_SMALL,
    color: theme.textColor(theme.backgroundColor, 6),
    textAlign: 'center',
  },
  // Laid over the caller's style, which is often a caption's and names a text face.
  glyph: {
    fontFamily: ICON_FONT_FAMILY,
    fontWeight: 'normal',
    fontStyle: 'normal',
    includeFontPadding: false,
    userSelect: 'none',
  },
}));
