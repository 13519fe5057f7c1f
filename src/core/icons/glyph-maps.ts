/*
 * Turns the icon map's hexadecimal codes into characters and pairs them with size corrections,
 * both under the same font family key.
 */
import type { Style } from '#/framework/theme/style';
import { ICON_NAMES, type IconName, ombrixIconMap } from './icon-map';

export const ICON_FONT_FAMILY = 'ombrix';

type Adjuster = (props: { style?: Style }) => Style | undefined;

function resizeBy(factor: number): Adjuster {
  // No size, or 0, gives undefined; 20 at factor 0.7 gives 14.
  return ({ style }) => (style?.fontSize ? { fontSize: style.fontSize * factor } : undefined);
}

/**
 * `String.fromCharCode` keeps only 16 bits, so a code must not exceed FFFF.
 */
const characters: Partial<Record<IconName, string>> = Object.fromEntries(
  ICON_NAMES.map((name) => [name, String.fromCharCode(Number.parseInt(ombrixIconMap[name], 16))]),
);

const ombrixIconStyleMap: Partial<Record<IconName, Adjuster>> = {
  'arrow-down': resizeBy(0.76),
  'arrow-up': resizeBy(0.76),
  'profile-card': resizeBy(0.7),
  'thin-plus': resizeBy(0.79),
};

/** By font family, the character that draws each icon. */
export const glyphMap = { [ICON_FONT_FAMILY]: characters };

/** By font family, the size corrections of single icons. */
export const glyphStyleMap = { [ICON_FONT_FAMILY]: ombrixIconStyleMap };
