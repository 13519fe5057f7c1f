/*
 * Checks links in both directions: taking them apart, finding their true host, and building
 * queries that read back the same.
 */
import fc from 'fast-check';
import { parseURIParts, toQueryString } from './url';

test('a link of the app is taken apart', () => {
  // `zip` would lose its zeros as a number, so it stays text. `bad` ends within a UTF-8 sequence
  // and can't be decoded, so it is kept as written.
  const link = 'ombrix://resetPassword?id=7&zip=00123&debug=true&token=a+b==&bad=%E0%A4&__proto__=x#top';
  expect(parseURIParts(link, { convertParams: true })).toMatchObject({ hostname: 'resetPassword', hash: '#top' });
  expect(parseURIParts(link, { convertParams: true }).params).toEqual({
    id: 7,
    zip: '00123',
    debug: true,
    token: 'a+b==',
    bad: '%E0%A4',
  });
});

// The host part ends at the first slash, backslash, "?" or "#", and only then is anything up to
// its last "@" dropped. An "@" further on has no say.
test.each([
  ['https://practice.test:8443/a?b=c', 'practice.test:8443', 'practice.test'],
  ['https://practice.test@evil.test/', 'evil.test', 'evil.test'],
  ['https://evil.test\\@practice.test/', 'evil.test', 'evil.test'],
  ['https://evil.test?@practice.test', 'evil.test', 'evil.test'],
  ['http://[::1]:80', '[::1]:80', '[::1]'],
  ['not a link', '', ''],
])('the host of %s is %p', (link, host, hostname) => {
  expect(parseURIParts(link)).toMatchObject({ host, hostname });
});

test('any value survives the way through a query', () => {
  // Parameters are not converted here, so a generated "1" or "true" must come back as text.
  fc.assert(
    fc.property(fc.string({ unit: 'grapheme' }), (value) => {
      expect(parseURIParts(`https://practice.test/${toQueryString({ value })}`).params).toEqual({ value });
    }),
  );
});

test('pairs keep their order and repeats; missing values go', () => {
  // The last value is half of a surrogate pair, which encodeURIComponent would refuse; it is
  // written as U+FFFD, "%EF%BF%BD" in UTF-8.
  const pairs = [1, null, false, '\ud83d'].map((value) => ({ name: 'a[]', value }));
  expect(toQueryString(pairs, '')).toBe('a%5B%5D=1&a%5B%5D=false&a%5B%5D=%EF%BF%BD');
  expect(toQueryString({ a: undefined })).toBe('');
});
