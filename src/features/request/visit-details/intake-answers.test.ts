import { dayjs } from '#/core/dates/dayjs';
import { getRequestQuestionAnswers, lacksAnswer, toFieldName, toFormQuestion } from './intake-answers';

test.each([
  { kind: 'checkbox', entered: false, stored: 'No' },
  { kind: 'boolean', entered: true, stored: 'Yes' },
  { kind: 'date', format: 'DD/MM/YYYY', entered: '03/04/2021', stored: '04/03/2021' },
  { kind: 'date', entered: dayjs('2021-03-04'), stored: '03/04/2021', shown: '03/04/2021' },
  { kind: 'date', format: 'YYYY-MM-DD', entered: null, stored: '', shown: '' },
  { kind: 'datetime', entered: dayjs('2021-03-04T14:30'), stored: '03/04/2021 02:30pm', shown: '03/04/2021 02:30pm' },
])(
  'a $kind answer is stored as "$stored" and comes back as it was given',
  ({ kind, format, entered, stored, shown }) => {
    const question = { name: 'asked', label: 'Asked', kind, format, isReason: false };
    expect(getRequestQuestionAnswers([question], { [toFieldName(question, 0)]: entered })).toEqual({
      reason: {},
      description: [{ name: 'asked', label: 'Asked', response: { response: stored } }],
    });
    expect(toFormQuestion({ ...question, value: stored }).value).toBe(shown ?? entered);
  },
);

test.each([
  ['text', 'Rash', false],
  ['text', null, true],
  ['date', '04.03.2021', false],
  ['date', '03/0', true],
  ['date', '03/04/20', true],
  ['message', 'Half a year?', false],
])('the %s answer %p has to be given again: %p', (kind, value, expected) => {
  expect(lacksAnswer({ kind, value, format: 'DD.MM.YYYY', isReason: false })).toBe(expected);
});
