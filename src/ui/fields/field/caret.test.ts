import { CARET_CODE, getSelectionRange, setCaretPos } from './caret';

test.each<[string, number | number[], string]>([
  ['abc', 1, 'a|bc'],
  ['abc', -1, 'abc|'],
  ['abc', 7, 'abc|'],
  ['abc', -9, '|abc'],
  ['abc', [-1, 1], 'a|bc|'],
  ['abc', [3, -2], 'ab|c|'],
  ['abc', [2, 2], 'ab|c'],
  ['a|bc', [0], '|abc'],
  ['a|bc', [Number.POSITIVE_INFINITY], 'abc'],
  ['', 0, ''],
])('marking "%s" at %j gives "%s"', (text, positions, marked) => {
  expect(setCaretPos(text.replaceAll('|', CARET_CODE), positions)).toBe(marked.replaceAll('|', CARET_CODE));
});

test('a selection is counted without its markers', () => {
  expect(getSelectionRange(setCaretPos('abcd', [1, 3]))).toEqual([1, 3]);
  expect(getSelectionRange(setCaretPos('abcd', 2))).toEqual([2, 2]);
  expect(getSelectionRange('abcd')).toBeUndefined();
});
