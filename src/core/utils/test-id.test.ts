/*
 * Checks which property names a control: a filled `testID` is taken unchanged, an empty one is
 * passed over, and a caption that is not text gives no id.
 */
import { getComponentTestID } from './test-id';

test.each([
  [{ testID: 'saveVisit', eventID: 'save', field: 'note', caption: 'Keep' }, 'saveVisit'],
  [{ testID: '', eventID: 'save', field: 'note', caption: 'Keep' }, 'input-save'],
  [{ field: 'address.zip_code', caption: 'Zip' }, 'input-address-zip-code'],
  [{ caption: { term: 'save' } }, undefined],
])('%j has the test id %s', (props, expected) => {
  expect(getComponentTestID('input', props)).toBe(expected);
});
