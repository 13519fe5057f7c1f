import { getArrow } from '#/ui/toolkit/overlays/popup/popup-arrow';
import { type AnchorPosition, placePaper } from './paper-position';

const ROOM = { width: 400, height: 800 };
const PAPER = { width: 100, height: 50 };

test.each<[string, number, number, AnchorPosition, [number, number], string | undefined]>([
  ['centred below', 180, 100, {}, [150, 120], 'arrowHCenter arrowUp'],
  ['above, with offsets', 180, 100, { left: 'left+6px', bottom: 'top-10px' }, [186, 40], 'arrowHLeft arrowDown'],
  ['above, for lack of room below', 180, 770, {}, [150, 720], 'arrowHCenter arrowDown'],
  ['pushed in from the right edge', 360, 100, {}, [300, 120], 'arrowHRight arrowUp'],
  ['beside', 180, 100, { left: 'right', centerY: 'centerY' }, [220, 85], 'arrowVCenter arrowLeft'],
  ['diagonally', 180, 100, { left: 'right', top: 'bottom' }, [220, 120], undefined],
  ['on top of its anchor', 180, 100, { left: 'left', top: 'top' }, [180, 100], undefined],
])('a paper lies %s', (_name, x, y, position, place, arrowNames) => {
  const placed = placePaper({ x, y, width: 40, height: 20 }, PAPER, ROOM, position);
  const arrow = getArrow(placed.quadrant.values);
  expect([placed.x, placed.y]).toEqual(place);
  expect(arrow && `${arrow.place} ${arrow.direction}`).toBe(arrowNames);
});
