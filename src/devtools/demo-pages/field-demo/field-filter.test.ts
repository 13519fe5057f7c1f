/*
 * Runs filters against the real FIELD_ENTRIES, so new or moved entries there can change the names
 * expected here.
 */
import { FIELD_ENTRIES } from './field-entries';
import { selectEntries } from './field-filter';

test.each([
  ['text:disabled', ['TextField', 'TextField-2', 'TextField-3']],
  ['CheckBox : error : !disabled', ['CheckBoxField']],
  ['phone , money', ['MoneyField', 'PhoneField']],
  [':multiline', ['TextField']],
  ['text:autoExpand', []],
  ['  ', []],
])('the filter %j shows %j', (filter, names) => {
  expect(selectEntries(FIELD_ENTRIES, filter).map(({ demoKey }) => demoKey)).toEqual(
    names.map((name) => `${name}-default`),
  );
});

// Splitting leaves just empty terms, which are dropped; two blanks without a comma stay a term
// that matches no name.
test('commas alone show every field', () => {
  expect(selectEntries(FIELD_ENTRIES, ' , , ')).toHaveLength(FIELD_ENTRIES.length);
});
