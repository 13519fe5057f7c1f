import type { FontFamily } from '#/phone/screen/fonts';

// Each face is a family of its own; a light weight keeps the system from thickening it.
const face = (fontFamily: FontFamily) => ({ fontFamily, fontWeight: '200' as const });
const importantFace = (family: FontFamily) => ({ ...face(family), fontFamily: `${family} !important` });

/** Faces and text sizes. The `_IMPORTANT` faces are for CSS written into web content. */
export function getFontConstants(scalar: number, isTablet: boolean) {
  return {
    FONT_SCALAR: scalar,
    FONT_HEIGHT_RATIO: 1.35625,

    FONT_SIZE_XTINY: 10 * scalar,
    FONT_SIZE_TINY: 12 * scalar,
    FONT_SIZE_XXSMALL: 13 * scalar,
    FONT_SIZE_XSMALL: 14 * scalar,
    FONT_SIZE_SMALL: 16 * scalar,
    FONT_SIZE_XXMEDIUM: 17 * scalar,
    FONT_SIZE_XMEDIUM: 18 * scalar,
    FONT_SIZE_MEDIUM: 20 * scalar,
    FONT_SIZE_XXLARGE: 22 * scalar,
    FONT_SIZE_XLARGE: 23 * scalar,
    FONT_SIZE_LARGE: 24 * scalar,
    FONT_SIZE_XHUGE: 28 * scalar,
    FONT_SIZE_HUGE: 32 * scalar,
    FONT_SIZE_XXMEGA: 36 * scalar,
    FONT_SIZE_XMEGA: 42 * scalar,
    FONT_SIZE_MEGA: 64 * scalar,
    FONT_SIZE_SUPER: 96 * scalar,
    FONT_SIZE_EPIC: (isTablet ? 260 : 128) * scalar,

    FONT_WEIGHT_LIGHT: '200' as const,
    FONT_WEIGHT_MEDIUM: '400' as const,
    FONT_WEIGHT_BOLD: '800' as const,

    FONT_LIGHT: face('OpenSans-Light'),
    FONT_REGULAR: face('OpenSans-Regular'),
    FONT_SEMIBOLD: face('OpenSans-Semibold'),
    FONT_ITALIC: face('OpenSans-Italic'),
    FONT_LIGHT_IMPORTANT: importantFace('OpenSans-Light'),
    FONT_REGULAR_IMPORTANT: importantFace('OpenSans-Regular'),
    FONT_SEMIBOLD_IMPORTANT: importantFace('OpenSans-Semibold'),
    FONT_ITALIC_IMPORTANT: importantFace('OpenSans-Italic'),
  };
}
