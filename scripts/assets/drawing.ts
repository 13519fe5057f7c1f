import { GRID } from './shapes';

/** A vector picture: its size in layout units, its SVG content, and its pixels per unit. */
export interface Drawing {
  width: number;
  height: number;
  content: string;
  scale: number;
}

export const TEAL = '#007c83';
export const NAVY = '#22384a';
export const SLATE = '#5a6975';
export const MIST = '#e0e6ea';
export const WHITE = '#ffffff';

export const drawing = (width: number, height: number, content: string[], scale = 3): Drawing => ({
  width,
  height,
  content: content.join(''),
  scale,
});

export const box = (x: number, y: number, width: number, height: number, radius: number, fill: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`;

export const disc = (x: number, y: number, radius: number, fill: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`;

/** An icon outline with its top left corner at that point. */
export const symbol = (outline: string, x: number, y: number, size: number, fill: string) =>
  `<path transform="translate(${x} ${y}) scale(${size / GRID})" d="${outline}" fill="${fill}"/>`;

export function label(text: string, x: number, y: number, size: number, fill: string, anchor = 'middle'): string {
  const font = `font-family="OpenSans-Semibold" font-size="${size}"`;
  return `<text x="${x}" y="${y}" ${font} text-anchor="${anchor}" fill="${fill}">${text}</text>`;
}
