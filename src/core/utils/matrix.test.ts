/*
 * Checks products and origins by the stored numbers, where items 12 to 14 hold the shift.
 */
import { createMatrix, multiplyInto, scaleXY, transformOrigin, translateXY } from './matrix';

test('a product may be stored into a factor, and order matters', () => {
  const scale = scaleXY(2);
  multiplyInto(scale, scale, translateXY(3, 4));
  // The shift is applied first and then doubled, so 3 and 4 become 6 and 8. The other order would
  // leave them at 3 and 4.
  expect(scale).toEqual([2, 0, 0, 0, 0, 2, 0, 0, 0, 0, 1, 0, 6, 8, 0, 1]);
});

test('transformOrigin keeps the origin in place', () => {
  const scale = scaleXY(2);
  transformOrigin(scale, { x: 10, y: 5, z: 0 });
  // A doubled 10 is 20, so a shift of -10 brings it back to 10; likewise 2 × 5 - 5 = 5.
  expect(scale.slice(12)).toEqual([-10, -5, 0, 1]);

  const identity = createMatrix();
  transformOrigin(identity, { x: 10, y: 5, z: 1 });
  expect(identity).toEqual(createMatrix());
});
