import { convertBase64ToURLSafe, decodeBase64, encodeBase64 } from './base64';

test.each(['', 'plain', '100% %41 ???>>>', 'Боль в горле 🤒\n'])('%p goes to base64 and back', (text) => {
  const base64 = encodeBase64(text);
  expect(base64).toBe(Buffer.from(text).toString('base64'));
  expect(decodeBase64(base64)).toBe(text);
  expect(decodeBase64(convertBase64ToURLSafe(base64))).toBe(text);
});

test('bytes that are not UTF-8 are read as Latin-1', () => {
  expect(decodeBase64(Buffer.from('José', 'latin1').toString('base64'))).toBe('José');
});
