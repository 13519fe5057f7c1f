export interface Figure {
  name: string;
  value: number;
  unit?: string;
  /** What the value is compared with, measured in the same run. */
  baseline?: number;
  /** The bar: the most that value ÷ baseline may be, or without a baseline the most that the value may be. */
  atMost?: number;
}

const round = (value: number) => String(Math.round(value * 100) / 100);

/** Prints a row for the figure; a missed bar makes the process end with 1. */
export function report({ name, value, unit = '', baseline, atMost }: Figure): void {
  const measure = baseline === undefined ? value : value / baseline;
  const missed = atMost !== undefined && !(measure <= atMost);
  const against = baseline === undefined ? '' : ` against ${round(baseline)} ${unit} = ${round(measure)}×`;
  const bar = atMost === undefined ? '' : ` (at most ${atMost}${baseline === undefined ? '' : '×'})`;
  const verdict = atMost === undefined ? '' : missed ? 'MISSED' : 'ok';
  console.log(`${verdict.padEnd(7)}${name.padEnd(56)}${round(value)} ${unit}${against}${bar}`);
  if (missed) process.exitCode = 1;
}

export function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[values.length >> 1] ?? Number.NaN;
}
