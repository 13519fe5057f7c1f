import { answerQuestions } from './questionnaire';

test('an emptied field empties its answer, and a question without a field keeps its value', () => {
  const message = { kind: 'message', value: 'Tell us about yourself.' };
  const [smokes, sport] = [
    { label: 'Smoke?', kind: 'Boolean', value: 'Yes' },
    { label: 'Sport?', kind: 'string' },
  ];
  expect(answerQuestions([message, smokes, sport], { 'key-2': null, 'key-3': 'Daily' })).toEqual([
    message,
    { ...smokes, value: null },
    { ...sport, value: 'Daily' },
  ]);
});
