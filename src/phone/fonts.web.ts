/*
 * Registers the font files as the page's faces and settles once all have loaded; one failure
 * rejects the whole.
 */
import { FONT_FILES } from './font-files';
import type { Fonts } from './fonts';

export const fonts: Fonts = {
  async loadFonts() {
    const faces = Object.entries<string>(FONT_FILES).map(([family, url]) => new FontFace(family, `url("${url}")`));
    for (const face of faces) document.fonts.add(face);
    await Promise.all(faces.map((face) => face.load()));
  },
};
