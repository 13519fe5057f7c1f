/*
 * Checks the list helpers on missing lists, missing items and missing fields.
 */
import { arrayUnion, shuffleArray, sortItemsByKey, toLookup } from './lists';

test('arrayUnion intersects by text form', () => {
  // Order and type come from the second list: '1' and 1 both match the text "1", while 3 matches
  // nothing.
  expect(arrayUnion([1, 2], ['1', 3, 1])).toEqual(['1', 1]);
  expect(arrayUnion(null, [1])).toEqual([]);
});

test('sortItemsByKey drops missing items and is not upset by a missing field', () => {
  const items = [{ n: 10 }, null, { n: undefined }, { n: 9 }, { n: 11 }];
  // With 9 before 10, the order is one of numbers; as texts, "10" would come first.
  expect(sortItemsByKey('n', items).map(({ n }) => n)).toEqual([undefined, 9, 10, 11]);
  expect(sortItemsByKey('n', items, true).map(({ n }) => n)).toEqual([11, 10, 9, undefined]);
  expect(items[1]).toBeNull();
});

test('shuffleArray reorders a copy', () => {
  const list = Array.from({ length: 50 }, (_item, index) => index);
  const shuffled = shuffleArray(list);
  // Fifty items have so many orders that drawing the original one by chance is practically
  // impossible.
  expect(shuffled).not.toEqual(list);
  expect(shuffled.sort((a, b) => a - b)).toEqual(list);
});

test('toLookup skips items without a usable key', () => {
  const lookup = toLookup('id', [{ id: 0 }, { id: null }, { id: '__proto__' }]);
  expect(lookup).toEqual({ 0: { id: 0 } });
  expect(lookup.id).toBeUndefined();
});
