/*
 * Checks which keys of a form are renamed, which pass unchanged, such as `line1` and the nested
 * `zipCode`, and which are dropped.
 */
import { defaultKeyNameTranslator } from './key-names';

test('renames the top level alone, and leaves private keys behind', () => {
  const form = {
    firstName: 'Ada',
    visitTypeID: 3,
    line1: 'x',
    last_name: 'Byron',
    home: { zipCode: '1' },
    _sameAsUser: true,
  };
  expect(defaultKeyNameTranslator(form)).toEqual({
    first_name: 'Ada',
    visit_type_id: 3,
    line1: 'x',
    last_name: 'Byron',
    home: { zipCode: '1' },
  });
});
