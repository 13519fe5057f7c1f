import type { LayoutRectangle } from 'react-native';

type Offset = '' | `${'+' | '-'}${number}px`;
type HorizontalSide = 'left' | 'centerX' | 'right';
type VerticalSide = 'top' | 'centerY' | 'bottom';

/** From a side of the paper to the side of the anchor that it meets: `{ left: 'left+6px', top: 'bottom' }`. */
export type AnchorPosition = { [Side in HorizontalSide]?: `${HorizontalSide}${Offset}` } & {
  [Side in VerticalSide]?: `${VerticalSide}${Offset}`;
};

export interface QuadrantValues {
  /** 2 when the paper lies right of its anchor, -2 when left of it, between where they overlap. */
  horizontal: number;
  /** 2 when the paper lies below its anchor, -2 when above it. */
  vertical: number;
  /** Which part of the paper is at the anchor: 1 its left, 0 its middle, -1 its right. */
  targetSideX: number;
  /** 1 its top, 0 its middle, -1 its bottom. */
  targetSideY: number;
}

export interface PaperPosition {
  x: number;
  y: number;
  quadrant: { x: 'left' | 'center' | 'right'; y: 'top' | 'center' | 'bottom'; values: QuadrantValues };
}

type Size = Pick<LayoutRectangle, 'width' | 'height'>;

/** Points along the paper and the anchor, from 0 (start) to 1 (end), that lie `offset` apart. */
interface Joint {
  paper: number;
  anchor: number;
  offset: number;
}

const CENTRED: Joint = { paper: 0.5, anchor: 0.5, offset: 0 };
const BELOW: Joint = { paper: 0, anchor: 1, offset: 0 };

function readJoint(position: AnchorPosition, sides: readonly (keyof AnchorPosition)[]): Joint | undefined {
  for (const [index, side] of sides.entries()) {
    const target = position[side];
    if (!target) continue;
    const anchor = sides.findIndex((name) => target.startsWith(name)) / 2;
    return { paper: index / 2, anchor, offset: Number(/[+-][\d.]+/.exec(target)?.[0] ?? 0) };
  }
  return undefined;
}

function placeOnAxis(wanted: Joint, anchorStart: number, anchorLength: number, length: number, room: number) {
  const startOf = ({ paper, anchor, offset }: Joint) => anchorStart + anchor * anchorLength + offset - paper * length;
  const fits = (joint: Joint) => startOf(joint) >= 0 && startOf(joint) + length <= room;
  const mirrored = { paper: 1 - wanted.paper, anchor: 1 - wanted.anchor, offset: -wanted.offset };
  const joint = !fits(wanted) && fits(mirrored) ? mirrored : wanted;
  const start = Math.max(0, Math.min(startOf(joint), room - length));
  // A paper that was pushed back onto the screen has its anchor at the end it was pushed away from.
  const side = Math.sign(start - startOf(joint)) || 1 - 2 * joint.paper;
  return { start, quadrant: 2 * (joint.anchor - joint.paper), side };
}

/** Places a paper against its anchor, centred below unless told otherwise, and keeps it within the room. */
export function placePaper(
  anchor: LayoutRectangle,
  paper: Size,
  room: Size,
  position: AnchorPosition = {},
): PaperPosition {
  const across = readJoint(position, ['left', 'centerX', 'right']);
  const down = readJoint(position, ['top', 'centerY', 'bottom']);
  const x = placeOnAxis(across ?? CENTRED, anchor.x, anchor.width, paper.width, room.width);
  const y = placeOnAxis(down ?? BELOW, anchor.y, anchor.height, paper.height, room.height);
  return {
    x: x.start,
    y: y.start,
    quadrant: {
      x: x.quadrant === 2 ? 'right' : x.quadrant === -2 ? 'left' : 'center',
      y: y.quadrant === 2 ? 'bottom' : y.quadrant === -2 ? 'top' : 'center',
      values: { horizontal: x.quadrant, vertical: y.quadrant, targetSideX: x.side, targetSideY: y.side },
    },
  };
}
