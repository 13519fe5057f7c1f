import type { QuadrantValues } from '#/ui/toolkit/overlays/paper/paper-position';

const bySign = <Name extends string>(value: number, zero: Name, positive: Name, negative: Name) =>
  value === 0 ? zero : value > 0 ? positive : negative;

/** The arrow's style entries and its coloured border. A popup that overlaps its anchor, or lies diagonally, has none. */
export function getArrow({ horizontal, vertical, targetSideX, targetSideY }: QuadrantValues) {
  const isBeside = Math.abs(horizontal) === 2;
  if (isBeside === (Math.abs(vertical) === 2)) return undefined;

  if (isBeside) {
    const place = bySign(targetSideY, 'arrowVCenter', 'arrowVTop', 'arrowVBottom');
    return horizontal > 0
      ? ({ place, direction: 'arrowLeft', border: 'borderRightColor' } as const)
      : ({ place, direction: 'arrowRight', border: 'borderLeftColor' } as const);
  }
  const place = bySign(targetSideX, 'arrowHCenter', 'arrowHLeft', 'arrowHRight');
  return vertical > 0
    ? ({ place, direction: 'arrowUp', border: 'borderBottomColor' } as const)
    : ({ place, direction: 'arrowDown', border: 'borderTopColor' } as const);
}
