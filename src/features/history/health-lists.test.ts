import { applyChanges, findChanges, isAnswered, readList } from './health-lists';

const LATEX = { label: 'Latex', severity: 'high' };

test.each<[unknown, unknown[], boolean]>([
  [undefined, [], false],
  [[], [], false],
  [['None'], [], true],
  [['eggs', null, 7, {}, LATEX], ['eggs', LATEX], true],
  ['eggs', ['eggs'], true],
])('the stored section %j lists %j', (stored, entries, answered) => {
  expect(readList(stored)).toEqual(entries);
  expect(isAnswered(stored)).toBe(answered);
});

test.each<[newest: unknown, result: unknown[]]>([
  [undefined, ['pollen']],
  [['none'], ['pollen']],
  [
    ['theirs', 'eggs', LATEX],
    ['pollen', 'theirs', LATEX],
  ],
  [['pollen', 'eggs'], ['pollen']],
])('changes made to an older list are applied to %j', (newest, result) => {
  const changes = findChanges(['eggs', LATEX], ['pollen', LATEX]);
  expect(changes).toEqual({ added: ['pollen'], removed: ['eggs'] });
  expect(applyChanges(newest, changes)).toEqual(result);
});

test('a list that loses its last entry is answered with nothing to list', () => {
  expect(applyChanges(['eggs'], findChanges(['eggs'], []))).toEqual(['none']);
});
