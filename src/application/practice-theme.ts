import type { PracticeRecord } from '#/core/records/practice';
import type { Branding } from '#/core/theme/theme-properties';
import { get } from '#/core/utils/records';

const BARE_HEX_COLOR = /^([\da-f]{3}|[\da-f]{6,8})$/i;

/** A practice's logo and colour, under the keys of both versions of the branding record. */
export function getPracticeTheme(practice: PracticeRecord | undefined): Branding {
  const logo = practice?.branding?.logo;
  // Six decimal digits may arrive as a number.
  const accent = String(get<string | number>(practice, 'branding.primary_accent_color') ?? '').trim();
  const color = BARE_HEX_COLOR.test(accent) ? `#${accent.slice(0, 6)}` : accent;
  return { ...(logo && { logo, LOGO: logo }), ...(color && { primaryColor: color, MAIN_COLOR: color }) };
}
