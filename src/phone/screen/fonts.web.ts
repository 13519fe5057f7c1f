import { FONT_FILES } from './font-files';
import type { Fonts } from './fonts';

const FIRST_PAGE_FAMILY: keyof typeof FONT_FILES = 'OpenSans-Regular';
const OTHER_FAMILIES_DELAY = 3000;

export const fonts: Fonts = {
  async loadFonts() {
    const faces = Object.entries<string>(FONT_FILES).map(([family, url]) => new FontFace(family, `url("${url}")`));
    for (const face of faces) document.fonts.add(face);
    // A browser fetches a face when a text needs it. The rest follow all the same, as the network may be gone by then.
    const others = new Promise((resolve) => setTimeout(resolve, OTHER_FAMILIES_DELAY));
    await Promise.all(
      faces.map((face) => (face.family.includes(FIRST_PAGE_FAMILY) ? face.load() : others.then(() => face.load()))),
    );
  },
};
