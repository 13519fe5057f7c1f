import { describeAnswer } from './answered-questions';

const ADDRESS = { line1: '9 Elm Street', city: 'Austin', state: 'TX', zip: '78701', details: null, verified: false };
const PLANS = [{ label: 'HMO' }, { label: 'PPO', value: 2 }];

test.each([
  ['address', ADDRESS, '9 Elm Street, Austin, TX, 78701'],
  // The kind of a question that has left the form is no longer known.
  [undefined, { response: ADDRESS }, '9 Elm Street, Austin, TX, 78701'],
  ['options', 2, 'PPO'],
  ['radio-options', '0', 'HMO'],
  ['options', 'Medicaid', 'Medicaid'],
  ['checkbox', 'Yes', 'Да'],
  ['boolean', false, 'Нет'],
  ['gender', 'female', 'Женский'],
  ['text', 'Yes', 'Yes'],
  ['text', '', ''],
])('an answer of the kind %s, %j, reads "%s"', (kind, value, text) => {
  expect(describeAnswer({ kind, value, options: PLANS }, 'ru_RU')).toBe(text);
});
