import { Color, type HSL } from '#/framework/theme/color';
import { darkenToRead, fadedColor, inverseContrastColor, textColor } from '#/framework/theme/color-operations';

export const DEFAULT_PRIMARY_COLOR: HSL = { h: 183, s: 100, l: 35 };

/** The colours that tell people apart, as on avatars without a picture. */
const PERSON_COLORS = {
  PALETTE001: '#b4436c',
  PALETTE002: '#2868b8',
  PALETTE003: '#a8560f',
  PALETTE004: '#0b7285',
  PALETTE005: '#4c56b8',
  PALETTE006: '#1d7a4a',
  PALETTE007: '#8a5a44',
  PALETTE008: '#5d6c78',
  PALETTE009: '#7a4bb0',
};

/** Each entry gives the theme a `<NAME>_COLOR` and a `<NAME>_TEXT_COLOR` that is readable on it. */
const DEFAULT_COLORS = {
  MAIN: Color.from(DEFAULT_PRIMARY_COLOR).toString(),
  ALT1: '#22384a',
  ALT2: '#2f5d7c',
  WHITE: '#ffffff',
  BLACK: '#000000',
  ERROR: '#c22f3a',
  ISSUE: '#9a5b00',
  SUCCESS: '#1d7a4a',
  IMPORTANT: '#b8480f',
  TOOLTIP: '#26343f',
  /** The ground behind cards and fields. */
  GREY01: '#f2f5f7',
  /** Borders and disabled fills. */
  GREY02: '#e0e6ea',
  /** Rules and disabled marks; too light for text on a light ground. */
  GREY03: '#a5b1bb',
  /** Secondary text. */
  GREY04: '#5a6975',
  GREY05: '#42515c',
  /** Dark bars. */
  GREY06: '#26343f',
  ...PERSON_COLORS,
};

type PaletteName = keyof typeof DEFAULT_COLORS;
export type PersonColorName = `${keyof typeof PERSON_COLORS}_COLOR`;
export type Palette = Record<PaletteName, { color: string; textColor: string }>;
type PaletteConstants = Record<`${PaletteName}_COLOR` | `${PaletteName}_TEXT_COLOR`, string>;

const PERSON_COLOR_NAMES = Object.keys(PERSON_COLORS).map((name) => `${name}_COLOR` as PersonColorName);

/** The name of a theme colour, always the same for the same texts; its `_TEXT_COLOR` twin exists. */
export function getColorNameFromStrings(...texts: (string | null | undefined)[]): PersonColorName {
  let hash = 0;
  for (const character of texts.join(' ')) hash = (hash * 31 + character.charCodeAt(0)) % 1_000_003;
  return PERSON_COLOR_NAMES[hash % PERSON_COLOR_NAMES.length] ?? 'PALETTE001_COLOR';
}

/** The default palette with the branding's `<NAME>_COLOR` and `<NAME>_TEXT_COLOR` in place of its own. */
export function buildPalette(branding: Readonly<Record<string, unknown>>): Palette {
  const entries = Object.entries(DEFAULT_COLORS).map(([name, standard]) => {
    const given = Color.parse(branding[`${name}_COLOR`])?.toString() ?? standard;
    // The main colour is both text on light pages and the ground of white text, so a light one is deepened.
    const color = name === 'MAIN' ? darkenToRead(given, DEFAULT_COLORS.GREY01) : given;
    return [name, { color, textColor: Color.parse(branding[`${name}_TEXT_COLOR`])?.toString() ?? textColor(color) }];
  });
  return Object.fromEntries(entries);
}

export function getPaletteConstants(palette: Palette): PaletteConstants {
  const constants = Object.entries(palette).flatMap(([name, entry]) => [
    [`${name}_COLOR`, entry.color],
    [`${name}_TEXT_COLOR`, entry.textColor],
  ]);
  return Object.fromEntries(constants);
}

/** The colours with one purpose each. */
export function getPurposeColors(palette: Palette) {
  const hairline = fadedColor(inverseContrastColor(palette.MAIN.color), 0.1);
  return {
    DEFAULT_BORDER_COLOR: hairline,
    DEFAULT_ITEM_SEPARATOR_COLOR: hairline,
    DRAWER_OVERLAY_COLOR: '#000000',
    VIDEO_CHAT_BACKGROUND_COLOR: '#000000',
    VIDEO_CHAT_FRAME_COLOR: '#FFFFFF',
    CHAT_TYPING_COLOR: '#444444',
    PROVIDER_PICTURE_BORDER_COLOR: '#FFFFFF',
    TWITTER_COLOR: '#1DA1F2',
    FACEBOOK_COLOR: '#3B5998',
    GOOGLE_COLOR: '#DD4B39',
    SWITCH_BACKGROUND_UNCHECKED_COLOR: '#E9EAEB',
    SWITCH_KNOB_BORDER_COLOR: '#ADB1B3',
    SWITCH_AVAILABLE_UNCHECKED_COLOR: '#FF3366',
    SWITCH_AVAILABLE_CHECKED_COLOR: '#54c08a',
    FAVORITE_STAR_COLOR: '#FFBC07',
    RED_COLOR: '#ED313F',
    GREY2_COLOR: palette.GREY02.color,
    GREY3_COLOR: palette.GREY03.color,
    backgroundColor: palette.WHITE.color,
  };
}
