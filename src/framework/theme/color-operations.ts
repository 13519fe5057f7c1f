import { clamp } from '#/framework/clamp';
import { Color, type ColorInput } from './color';

/** The least contrast of text on its ground (WCAG level AA). */
const MINIMUM_TEXT_CONTRAST = 4.5;
export const TRANSPARENCY = 0.2;
export const FADENCY = 0.05;

const WHITE = Color.from('#ffffff');
const BLACK = Color.from('#000000');
/** Softer on the eye than black. */
const INK = Color.from('#101d26');

/** The colour as it shows on a white page. */
const onPage = (color: ColorInput) => Color.from(color).over(WHITE);

const isReadable = (text: Color, ground: Color) => text.contrastWith(ground) >= MINIMUM_TEXT_CONTRAST;

/** On a narrow band of middle tones, only pure black is readable. */
const strongestOn = (ground: Color) => [WHITE, INK].find((ink) => isReadable(ink, ground)) ?? BLACK;

/** Lays ever more of the tint on the colour, from `strength` up, until the result will do. */
function tintUntil(color: Color, tint: Color, strength: number, willDo: (result: Color) => boolean): string {
  for (let opacity = strength; opacity < 1; opacity += 0.01) {
    const result = tint.withOpacity(opacity).over(color);
    if (willDo(result)) return result.toString();
  }
  return tint.toString();
}

/** The colour itself where it is readable on the light ground, else the nearest darker shade that is. */
export function darkenToRead(color: ColorInput, ground: ColorInput): string {
  const light = onPage(ground);
  return tintUntil(onPage(color), BLACK, 0, (shade) => isReadable(shade, light));
}

/** Text for that ground, readable at every level: 3 is muted, 4 secondary, 6 body text, none the strongest. */
export function textColor(ground: ColorInput, level = 7): string {
  const below = onPage(ground);
  return tintUntil(below, strongestOn(below), clamp(0.3 + level / 10), (text) => isReadable(text, below));
}

/** White for a dark colour, near black for a light one. */
export const contrastColor = (color: ColorInput) => strongestOn(onPage(color)).toString();

/** Near black for a dark colour, white for a light one. */
export const inverseContrastColor = (color: ColorInput) => contrastColor(contrastColor(color));

/** The colour at that opacity: 0.1 is faint, 0.9 almost solid. */
export const transparentColor = (color: ColorInput, opacity = TRANSPARENCY) =>
  Color.from(color).withOpacity(opacity).toString();

/** The colour with only that share of its opacity left. */
export function fadedColor(color: ColorInput, share = FADENCY): string {
  const full = Color.from(color);
  return full.withOpacity(full.opacity * share).toString();
}

export const opaqueColor = (color: ColorInput) => transparentColor(color, 1);

/** What is seen where the second, usually translucent, colour lies on the first. */
export const blendColors = (ground: ColorInput, top: ColorInput) => Color.from(top).over(Color.from(ground)).toString();
