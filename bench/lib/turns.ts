import { median } from '../report';

/** The first rounds compile code and fill caches. */
const WARM_UP_ROUNDS = 2;

/** Measures the sides in turns, so that a busy moment of the machine slows all alike. Answers a side's median. */
export async function measureInTurns<Side extends string>(
  sides: readonly Side[],
  rounds: number,
  measure: (side: Side) => Promise<number>,
): Promise<(side: Side) => number> {
  const figures = new Map(sides.map((side): [Side, number[]] => [side, []]));
  for (let round = -WARM_UP_ROUNDS; round < rounds; round += 1) {
    for (const side of sides) {
      const figure = await measure(side);
      if (round >= 0) figures.get(side)?.push(figure);
    }
  }
  return (side) => median(figures.get(side) ?? []);
}
