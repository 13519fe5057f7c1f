import { moveZoom, UNZOOMED } from './zoom';

const limits = { width: 200, height: 400, maximumScale: 5 };
const at = (x: number, y: number) => ({ x, y });
const doubled = { scale: 2, x: -50, y: 20 };

test.each([
  ['a pinch keeps its spot under the fingers', UNZOOMED, 2, at(50, -20), at(50, -20), doubled],
  ['the scale stops at its maximum', doubled, 9, at(-50, 20), at(-50, 20), { ...doubled, scale: 5 }],
  ['a drag stops at the edges', doubled, 1, at(0, 0), at(900, -900), { scale: 2, x: 100, y: -200 }],
  ['zooming out brings the picture back to the middle', doubled, 0.1, at(80, 80), at(10, 10), UNZOOMED],
])('%s', (_name, zoom, factor, from, to, expected) => {
  expect(moveZoom(zoom, factor, from, to, limits)).toEqual(expected);
});
