/** Turns the drawings and sounds of scripts/assets/ into the files of assets/. */
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { chromium, type Page } from '@playwright/test';
import UPNG from 'upng-js';
import type { Drawing } from './assets/drawing';
import { EMPTY_PORTRAIT, ILLUSTRATIONS } from './assets/illustrations';
import { APP_PICTURES, LOGOS, PRACTICE_LOGO } from './assets/logos';
import { CARD_MARKS, FILE_MARKS } from './assets/marks';
import { SOUNDS } from './assets/sounds';
import { TEXT_FACES } from './assets/text-faces';
import { findBrowser } from './lib/browser';

/** Names that callers may ask for, though a phone shows no picture there. */
const WITHOUT_DATA = ['background-geo', 'background-web'];

const toDataURI = (type: string, file: Buffer) => `data:${type};base64,${file.toString('base64')}`;
const toHash = (text: string) => createHash('md5').update(text).digest('hex');
const writeJSON = (path: string, value: unknown) => writeFileSync(path, `${JSON.stringify(value, null, 2)}\n`);

/**
 * The page is made from a string and has no folder to load files from, so the font travels inside
 * its style. The family name there must be the one that label writes into the SVG.
 */
const FONT = toDataURI('font/ttf', readFileSync(TEXT_FACES['OpenSans-Semibold']));

async function toPNG(page: Page, { width, height, content, scale }: Drawing): Promise<Buffer> {
  // The SVG states no size and fills the viewport, so this sets the pixels: 172 by 56 at scale 3
  // gives 516 by 168.
  await page.setViewportSize({ width: width * scale, height: height * scale });
  await page.setContent(`<style>@font-face{font-family:OpenSans-Semibold;src:url(${FONT})}body{margin:0}</style>
    <svg display="block" viewBox="0 0 ${width} ${height}">${content}</svg>`);
  // Without this wait the picture could be taken before the font is ready, with its text in
  // another face.
  await page.evaluate('document.fonts.ready');
  // Keeps empty parts transparent instead of white, which the translucent pictures need.
  return page.screenshot({ omitBackground: true });
}

/** These pictures travel inside the code bundle: 128 colours look the same at a third of the size. */
async function toPackagedPNG(page: Page, picture: Drawing): Promise<string> {
  // A Buffer may be a view into a larger block of memory. The copy has a block of its own, so
  // decode gets the bytes of the PNG and nothing else.
  const image = UPNG.decode(new Uint8Array(await toPNG(page, picture)).buffer);
  return toDataURI('image/png', Buffer.from(UPNG.encode(UPNG.toRGBA8(image), image.width, image.height, 128)));
}

async function buildMedia(page: Page) {
  // The hash follows the data, so it changes when the picture does; a name without data is hashed
  // itself.
  const entry = (name: string, uri: string | null) => ({ hash: toHash(uri ?? name), uri });
  const images = Object.fromEntries(WITHOUT_DATA.map((name) => [name, entry(name, null)]));
  // One at a time, because the drawings share one page and each replaces its content.
  for (const [name, picture] of Object.entries({ ...LOGOS, ...ILLUSTRATIONS, ...CARD_MARKS, ...FILE_MARKS })) {
    images[name] = entry(name, await toPackagedPNG(page, picture));
  }
  const audio = Object.entries(SOUNDS).map(([name, file]) => [name, entry(name, toDataURI('audio/wav', file))]);
  const emptyPortrait = await toPackagedPNG(page, EMPTY_PORTRAIT);
  // What the sign-in page shows lies apart.
  const { 'practice-logo-white': logo, 'gradient-bg': gradient, ...others } = images;
  // JSON leaves out undefined values, so if either picture were renamed at its source, its entry
  // would vanish here without an error.
  writeJSON('assets/first-media.json', {
    images: { 'practice-logo-white': logo, 'gradient-bg': gradient },
    emptyPortrait,
  });
  writeJSON('assets/media.json', { images: others, audio: Object.fromEntries(audio) });
}

async function main() {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ['--disable-lcd-text', '--font-render-hinting=none'],
  });
  try {
    const page = await browser.newPage();
    await buildMedia(page);
    for (const [name, picture] of Object.entries(APP_PICTURES)) {
      writeFileSync(`assets/app/${name}.png`, await toPNG(page, picture));
    }
    writeFileSync('assets/practice/logo.png', await toPNG(page, PRACTICE_LOGO));
  } finally {
    // Runs after a failure too, so that no browser process stays behind.
    await browser.close();
  }
}

void main();
