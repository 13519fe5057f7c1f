/*
 * Parses the text back before comparing, so spacing and key order don't matter.
 */
import { safeJSONStringify } from './json';

test('a cycle is cut, while a value that merely occurs twice is kept', () => {
  const shared = { id: 1 };
  const root: Record<string, unknown> = { a: shared, b: [shared] };
  // `root` is still being written when `self.root` is reached, while `shared` is finished before
  // `b` begins.
  root.self = { root };
  expect(JSON.parse(safeJSONStringify(root))).toEqual({ a: shared, b: [shared], self: { root: '[Circular]' } });
});
