import { readFileSync } from 'node:fs';
import svgpath from 'svgpath';

export const GRID = 24;

/** The outline of a Material Design icon. */
export function shape(name: string): string {
  const outline = / d="([^"]+)"/.exec(readFileSync(require.resolve(`@mdi/svg/svg/${name}.svg`), 'utf8'))?.[1];
  if (!outline) throw new Error(`The icon "${name}" has no outline`);
  return outline;
}

/** That outline, resized about the middle of the grid and moved down by `offset`. */
export function scaled(name: string, factor: number, offset = 0): string {
  const margin = (GRID * (1 - factor)) / 2;
  return svgpath(shape(name))
    .abs()
    .scale(factor)
    .translate(margin, margin + offset)
    .toString();
}

export const inCircle = (name: string) => shape('circle-outline') + scaled(name, 0.54);

// Holes run against the outline around them.
const BUBBLE = 'M12 2A10 10 0 0 1 12 22H4A2 2 0 0 1 2 20V12A10 10 0 0 1 12 2Z';
const BUBBLE_HOLE = 'M12 4A8 8 0 0 0 4 12V20H12A8 8 0 0 0 12 4Z';
const CROSS =
  'M10.5 8.3V10.5H8.3A1.5 1.5 0 0 0 8.3 13.5H10.5V15.7A1.5 1.5 0 0 0 13.5 15.7V13.5H15.7A1.5 1.5 0 0 0 15.7 10.5H13.5V8.3A1.5 1.5 0 0 0 10.5 8.3Z';

/** The product's mark: a speech bubble with a medical cross. */
export const LOGO_MARK = BUBBLE + CROSS;
export const LOGO_OUTLINE = BUBBLE + BUBBLE_HOLE + CROSS;
