import { randomSource } from '#/phone/device/random';
import { replaceFacility, restoreFacilities } from '#/phone/facility';
import { makeInitialPassword } from './new-account';

afterEach(restoreFacilities);

test('an initial password has ten digits, and leaves out the bytes that would favour some', () => {
  const bytes = [255, 250, 0, 9, 10, 249, 7, 33, 128, 64];
  replaceFacility(randomSource, {
    getBytes: (count) => Uint8Array.from({ length: count }, (_, i) => bytes[i % 10] ?? 0),
  });
  expect(makeInitialPassword()).toBe('0909738409');
});
