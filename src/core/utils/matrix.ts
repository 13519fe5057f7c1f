/** A 4 × 4 transform in column-major order, as the `transform` style takes it: row r of column c is at 4c + r. */
export type Matrix = number[];

const AXES = [0, 1, 2, 3];

export function createMatrix(): Matrix {
  return [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
}

export function reuseTranslate3d(matrix: Matrix, x: number, y: number, z: number): void {
  matrix.splice(12, 3, x, y, z);
}

/** Stores a × b into `out`, which may be `a` or `b` itself. */
export function multiplyInto(out: Matrix, a: Matrix, b: Matrix): void {
  const product = AXES.flatMap((column) =>
    AXES.map((row) => AXES.reduce((sum, k) => sum + (a[4 * k + row] ?? 0) * (b[4 * column + k] ?? 0), 0)),
  );
  out.splice(0, product.length, ...product);
}

function translation(x: number, y: number, z: number): Matrix {
  const matrix = createMatrix();
  reuseTranslate3d(matrix, x, y, z);
  return matrix;
}

/** Changes the matrix so that it acts about the given origin. */
export function transformOrigin(matrix: Matrix, { x, y, z }: { x: number; y: number; z: number }): void {
  multiplyInto(matrix, translation(x, y, z), matrix);
  multiplyInto(matrix, matrix, translation(-x, -y, -z));
}

export function scaleXY(scale: number): Matrix {
  return [scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
}

export function translateXY(x: number, y: number): Matrix {
  return translation(x, y, 0);
}
