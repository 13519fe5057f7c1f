/** Builds the icon font, and the compact copies of all five faces that web content embeds, into assets/fonts/. */
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import subsetFont from 'subset-font';
import svg2ttf from 'svg2ttf';
import svgpath from 'svgpath';
import { ICON_NAMES, type IconName, ombrixIconMap } from '#/core/icons/icon-map';
import { ICON_SHAPES } from './assets/icon-shapes';
import { GRID } from './assets/shapes';
import { OPEN_SANS_FOLDER, TEXT_FACES } from './assets/text-faces';

const FOLDER = 'assets/fonts';
const EM = 960;
const ASCENT = 840;

/** Latin, Cyrillic, punctuation and the icons; web content draws anything else in the system's face. */
const WEB_RANGES = [
  [0x20, 0xff],
  [0x400, 0x45f],
  [0x2010, 0x2026],
  [0xe7ff, 0xe974],
] as const;

function glyph(name: IconName): string {
  // A font's vertical axis points up from the baseline.
  const unit = EM / GRID;
  const outline = svgpath(ICON_SHAPES[name]).unarc().scale(unit, -unit).translate(0, ASCENT).round(1).toString();
  return `<glyph glyph-name="${name}" unicode="&#x${ombrixIconMap[name]};" horiz-adv-x="${EM}" d="${outline}"/>`;
}

function buildIconFont(): Buffer {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="ombrix" horiz-adv-x="${EM}">
    <font-face font-family="ombrix" units-per-em="${EM}" ascent="${ASCENT}" descent="${ASCENT - EM}"/>
    <missing-glyph horiz-adv-x="0"/>${ICON_NAMES.map(glyph).join('')}</font></defs></svg>`;
  // A fixed time stamp makes the same shapes give the same file.
  const font = svg2ttf(svg, { ts: 0, copyright: 'Shapes from Material Design Icons, Apache License 2.0' });
  return Buffer.from(font.buffer);
}

async function toWebFont(font: Buffer): Promise<string> {
  const characters = WEB_RANGES.flatMap(([first, last]) =>
    Array.from({ length: last - first + 1 }, (_, index) => String.fromCharCode(first + index)),
  );
  const subset = await subsetFont(font, characters.join(''), { targetFormat: 'woff2', noLayoutClosure: true });
  return `data:font/woff2;base64,${subset.toString('base64')}`;
}

async function main() {
  const iconFont = buildIconFont();
  writeFileSync(`${FOLDER}/ombrix.ttf`, iconFont);

  const webFonts: Record<string, string> = {};
  for (const [family, file] of Object.entries(TEXT_FACES)) webFonts[family] = await toWebFont(readFileSync(file));
  webFonts.ombrix = await toWebFont(iconFont);
  writeFileSync(`${FOLDER}/web-fonts.json`, `${JSON.stringify(webFonts, null, 2)}\n`);

  copyFileSync('node_modules/@mdi/svg/LICENSE', `${FOLDER}/LICENSE-icons.txt`);
  copyFileSync(`${OPEN_SANS_FOLDER}/LICENSE_FONT`, `${FOLDER}/LICENSE-open-sans.txt`);
}

void main();
