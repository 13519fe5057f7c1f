/*
 * Checks that only a host ending in `.test` at the very start of an address is swapped for the
 * local origin.
 */
import { toReachableURL } from './local-origin';

test.each([
  ['https://practice.test/api/v2/users?a=1', 'http://localhost:8080/api/v2/users?a=1'],
  ['https://practice.test.example.com/api', 'https://practice.test.example.com/api'],
  ['https://example.com/?next=https://practice.test/', 'https://example.com/?next=https://practice.test/'],
])('%s is reached at %s', (url, reached) => {
  expect(toReachableURL(url)).toBe(reached);
});
