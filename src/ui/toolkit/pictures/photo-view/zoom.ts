import { clamp } from '#/framework/clamp';

/** Measured from the middle of the view. */
export interface Point {
  x: number;
  y: number;
}

/** The picture's scale, and where its middle lies. */
export interface Zoom extends Point {
  scale: number;
}

export interface ZoomLimits {
  width: number;
  height: number;
  maximumScale: number;
}

export const UNZOOMED: Zoom = { scale: 1, x: 0, y: 0 };

/** Scales by a factor and carries the spot that lay under `from` to `to`, as far as the picture's edges allow. */
export function moveZoom(zoom: Zoom, factor: number, from: Point, to: Point, limits: ZoomLimits): Zoom {
  const scale = clamp(zoom.scale * factor, 1, limits.maximumScale);
  const place = (axis: keyof Point, length: number) => {
    const slack = (length * (scale - 1)) / 2;
    return slack && clamp(to[axis] - ((from[axis] - zoom[axis]) * scale) / zoom.scale, -slack, slack);
  };
  return { scale, x: place('x', limits.width), y: place('y', limits.height) };
}
