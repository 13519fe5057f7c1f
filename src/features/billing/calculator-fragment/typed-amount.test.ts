import { toAmountText, typeKey } from './typed-amount';

test.each([
  [['0', '00'], ''],
  [['1', '00'], '100'],
  [['9', '9', '9', '9', '9', '9', '00'], '99999'],
  [['1', '2', '3', '4', '00', '0'], '12340'],
])('the keys %j leave "%s"', (keys, entry) => {
  expect(keys.reduce(typeKey, '')).toBe(entry);
});

test('every amount that can be typed is sent to the cent', () => {
  const wrong = Array.from({ length: 100_000 }, (_, cents) => cents).filter(
    (cents) =>
      toAmountText(cents)
        .replace('.', '')
        .replace(/^0+(?=\d)/, '') !== String(cents),
  );
  expect([wrong, toAmountText(5), toAmountText(150_000)]).toEqual([[], '0.05', '1500.00']);
});
