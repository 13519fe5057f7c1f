import { validatorFunction } from '#/core/validation/validator-registry';
import { computeDispense, findUnitID, writeDirections } from './dosing';

const [TABLET, CAPSULE, EACH] = [26, 4, 32];

test.each([
  ['(bid) Twice a day', '1', '10', 20],
  ['(qod) Every other day', '1', '7', 3.5],
  ['(bid) Twice a day', '0.5', '10', 10],
  ['(tid) Three times a day', '0.1', '1', 0.3],
  ['(bid) Twice a day', '1', null, 0],
  ['(bid) Twice a day', null, '10', undefined],
  ['(bid) Twice a day', '1,5', '10', undefined],
])('%s, %s each time for %s days: %s', (frequency, dose, duration, amount) => {
  expect(computeDispense({ frequency, dose, duration })).toBe(amount);
});

test.each([
  ['(bid) Twice a day', '2', TABLET, 'Use 2 Tablets twice a day.'],
  ['(qd) Every day', '1', CAPSULE, 'Use 1 Capsule every day.'],
  ['(prn) As needed', '1', TABLET, 'Use as needed.'],
  ['(qd) Every day', '2', EACH, 'Use 2 every day.'],
  ['(qd) Every day', null, TABLET, 'Use every day.'],
])('%s, %s of unit %s: %s', (frequency, dose, dispenseUnitID, directions) => {
  expect(writeDirections({ frequency, dose, dispenseUnitID })).toBe(directions);
});

test('a unit is known by the text that the server gives it', () => {
  expect([findUnitID('TABLET(s)'), findUnitID('Dose Pack(s)'), findUnitID('Heap(s)')]).toEqual([TABLET, 50, undefined]);
});

test.each([
  ['amount', ['0.5', '20', '.5'], ['0', '-5', '1,5', '1e3', 'two']],
  ['days', ['10', null], ['0', '1.5', '-5']],
  ['refills', ['0', '3'], ['-1', '0.5']],
])('the check "%s"', async (name, valid, invalid) => {
  const check = validatorFunction(name);
  const judge = (value: string | null) =>
    check(value, 'validate', { props: { caption: 'It' } }).then(
      () => true,
      () => false,
    );
  expect(await Promise.all(valid.map(judge))).toEqual(valid.map(() => true));
  expect(await Promise.all(invalid.map(judge))).toEqual(invalid.map(() => false));
});
