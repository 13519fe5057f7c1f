/*
 * Composes pictures as SVG text in layout units, with a scale that only decides how many pixels
 * they get when the asset build renders them. The parts of a picture are painted in list order, so
 * grounds come first and icons and text last. Icon outlines are read from their package while this
 * module loads, so a wrong icon name already fails at import.
 */
import { box, disc, drawing, label, MIST, NAVY, SLATE, symbol, WHITE } from './drawing';
import { shape } from './shapes';

// Every practice has a colour of its own, so these are neutral or translucent.

/** Translucent: it deepens the practice's own colour towards the foot of the page. */
const gradient = drawing(
  16,
  128,
  [
    '<linearGradient id="dusk" x2="0" y2="1"><stop stop-color="#101c2e" stop-opacity="0"/>',
    '<stop offset="1" stop-color="#101c2e" stop-opacity=".7"/></linearGradient>',
    box(0, 0, 16, 128, 0, 'url(#dusk)'),
  ],
  1,
);

/** Translucent: the page lays it over the practice's own colour. */
const chartBackground = drawing(
  390,
  200,
  [
    '<g fill="#000" fill-opacity=".08"><path d="M0 120C90 80 170 170 260 135S360 95 390 105V200H0Z"/>',
    '<path d="M0 170C80 190 150 135 240 160S350 170 390 150V200H0Z"/></g>',
    '<g fill="none" stroke="#fff" stroke-opacity=".18" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">',
    '<path d="M0 72H42L52 52L66 96L78 62L84 72H116"/><path d="M330 40V64M318 52H342M362 76V88M356 82H368"/></g>',
  ],
  2,
);

/**
 * A pill, since the radius of 12 is half the height. Its white fill covers what lies beneath, so
 * the digits must follow it in the list. They sit in its middle: x 104 and width 42 put the label
 * at 125, with the baseline 17 below the top, at 71.
 */
const highlight = (x: number, y: number, width: number) =>
  `<rect x="${x}" y="${y}" width="${width}" height="24" rx="12" fill="${WHITE}" stroke="#c22f3a" stroke-width="2.5"/>`;

/** Three digits on the back of most cards, four on the front of some. */
const securityCode = drawing(
  320,
  120,
  [
    box(2, 12, 152, 96, 9, NAVY),
    box(2, 26, 152, 18, 0, '#101d26'),
    box(12, 57, 104, 18, 2, MIST),
    box(12, 86, 70, 4, 2, SLATE),
    box(12, 94, 46, 4, 2, SLATE),
    highlight(104, 54, 42),
    label('123', 125, 71, 14, NAVY),
    box(166, 12, 152, 96, 9, SLATE),
    box(178, 34, 24, 18, 4, '#f0d58c'),
    ...[178, 211, 244, 277].flatMap((x) => [3, 10, 17, 24].map((step) => disc(x + step, 74, 2.2, WHITE))),
    box(178, 92, 62, 4, 2, MIST),
    highlight(260, 34, 50),
    label('1234', 285, 51, 14, NAVY),
  ],
  2.5,
);

/**
 * The white box lies 1.5 inside the grey one, which leaves a border of that width; its radius
 * shrinks by as much, from 12 to 10.5, to keep the border even at the corners.
 */
const permissions = drawing(
  278,
  108,
  [
    box(0, 0, 278, 108, 12, MIST),
    box(1.5, 1.5, 275, 105, 10.5, WHITE),
    disc(36, 34, 18, MIST),
    symbol(shape('video-outline'), 24, 22, 24, NAVY),
    disc(78, 34, 18, MIST),
    symbol(shape('microphone'), 66, 22, 24, NAVY),
    box(110, 24, 146, 7, 3.5, '#a5b1bb'),
    box(110, 38, 100, 7, 3.5, MIST),
    box(18, 65, 115, 30, 6, MIST),
    symbol(shape('close'), 65, 70, 20, SLATE),
    box(145, 65, 115, 30, 6, NAVY),
    symbol(shape('check-bold'), 192, 70, 20, WHITE),
  ],
  2.5,
);

/**
 * The three lines on the sheet grow shorter by 9 with each row: 46, 37 and 28 wide.
 */
const visitComplete = drawing(
  160,
  160,
  [
    disc(80, 80, 78, MIST),
    box(45, 34, 70, 92, 9, WHITE),
    box(64, 27, 32, 14, 5, NAVY),
    ...[58, 73, 88].map((y, row) => box(57, y, 46 - row * 9, 6, 3, MIST)),
    disc(112, 114, 24, NAVY),
    symbol(shape('check-bold'), 97, 99, 30, WHITE),
  ],
  2,
);

export const ILLUSTRATIONS = {
  'gradient-bg': gradient,
  'chart-background': chartBackground,
  'cvc-code': securityCode,
  'video-call-setup-permissions': permissions,
  'visit-complete': visitComplete,
};

/**
 * The lower disc is centred on the bottom edge, so the canvas cuts it in half and leaves
 * shoulders. They begin at 81, 8 below the head, which ends at 73.
 */
export const EMPTY_PORTRAIT = drawing(
  128,
  128,
  [box(0, 0, 128, 128, 0, MIST), disc(64, 50, 23, '#97a5b0'), disc(64, 128, 47, '#97a5b0')],
  2,
);
