import { dayjs } from '#/core/dates/dayjs';
import type { QuestionRecord } from '#/core/records/question';
import { answerQuestions, toFields } from './questionnaire';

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

test.each([
  { stored: '05/01/2019' },
  { format: 'YYYY-MM-DD', stored: '2019-05-01' },
  // The midnight of that day in Moscow, Los Angeles and Auckland, as earlier versions have stored it.
  { spoiled: '2019-04-30T21:00:00.000Z', stored: '05/01/2019' },
  { spoiled: '2019-05-01T07:00:00.000Z', stored: '05/01/2019' },
  { spoiled: '2019-04-30T12:00:00.000Z', stored: '05/01/2019' },
])('a date stays that date, however often it is saved: $spoiled $stored', ({ format, spoiled, stored }) => {
  let questions: QuestionRecord[] = [{ label: 'Last tetanus shot', kind: 'date', format, value: spoiled ?? stored }];
  // A field that was set from outside holds a date, one that was typed into a text.
  for (const enter of [(shown: string) => dayjs(shown, 'MM/DD/YYYY'), String]) {
    const [field] = toFields(questions);
    expect(field).toMatchObject({ value: '05/01/2019' });
    questions = answerQuestions(questions, { 'key-1': enter(String(field?.value)) });
    expect(questions).toMatchObject([{ value: stored }]);
  }
});
