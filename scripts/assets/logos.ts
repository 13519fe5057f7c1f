import { box, disc, drawing, label, NAVY, SLATE, symbol, TEAL, WHITE } from './drawing';
import { LOGO_MARK, shape } from './shapes';

const logo = (markColor: string, textColor: string) =>
  drawing(172, 56, [symbol(LOGO_MARK, 2, 4, 48, markColor), label('ombrix', 56, 39, 32, textColor, 'start')]);

const poweredBy = (markColor: string, textColor: string) =>
  drawing(150, 24, [
    label('powered by', 0, 16, 11, textColor, 'start'),
    symbol(LOGO_MARK, 68, 1, 22, markColor),
    label('ombrix', 92, 17, 16, textColor, 'start'),
  ]);

export const LOGOS = {
  'ombrix-logo': logo(TEAL, NAVY),
  'ombrix-video-logo': logo(WHITE, WHITE),
  'practice-logo-white': logo(WHITE, WHITE),
  'powered-by-ombrix': poweredBy(TEAL, SLATE),
  'powered-by-ombrix-white': poweredBy(WHITE, WHITE),
};

/** The launcher icon and the splash screen. Android crops the adaptive icon to its middle two thirds at most. */
export const APP_PICTURES = {
  icon: drawing(512, 512, [box(0, 0, 512, 512, 0, TEAL), symbol(LOGO_MARK, 82, 76, 354, WHITE)], 2),
  'adaptive-icon': drawing(512, 512, [symbol(LOGO_MARK, 144, 140, 228, WHITE)], 2),
  splash: drawing(512, 512, [symbol(LOGO_MARK, 112, 112, 288, TEAL)], 2),
};

const INDIGO = '#5c6bc0';

/** The demo practice's logo stands on a plate of its own, since it is shown on dark and on light grounds. */
export const PRACTICE_LOGO = drawing(
  172,
  56,
  [
    box(0, 0, 172, 56, 12, WHITE),
    disc(30, 28, 19, INDIGO),
    symbol(shape('sprout'), 17, 14, 26, WHITE),
    label('Willow Creek', 56, 28, 16.5, NAVY, 'start'),
    label('HEALTH', 56.5, 42, 11, INDIGO, 'start'),
  ],
  4,
);
