import type { ChartTemplate } from '#/core/records/practice';
import { buildSignaturePreview } from './signature-preview';
import { fillTemplate, isSignatureOf, readStoredAnswer, readTemplateFields } from './template-answers';

const HEART = { name: 'heart', label: 'Murmur', yes_label: 'Present', no_label: 'Absent' };
const settings = { missing: '(not fulfilled)', now: '2030-05-01T14:05:00' };

const fill = (output: string | null, questions: [kind: string, config: object][], answers: object) => {
  const template: unknown = { id: 1, output, questions: questions.map(([kind, config]) => ({ kind, config })) };
  return fillTemplate(template as ChartTemplate, answers, settings);
};

test.each<[string, string | null, [string, object][], object]>([
  ['Absent.', '~heart~.', [['boolean', HEART]], { heart: false }],
  ['no murmur', '~heart~', [['boolean', { ...HEART, no_output: 'no murmur' }]], { heart: 'false' }],
  ['(not fulfilled)', '~heart~', [['boolean', HEART]], { heart: null }],
  ['(not fulfilled), ~a~', '~a~, ~a~', [['string', { name: 'a' }]], { a: '' }],
  [
    "~b~ $& $'/x",
    '~a~/~b~',
    [
      ['string', { name: 'a' }],
      ['string', { name: 'b' }],
    ],
    { a: "~b~ $& $'", b: 'x' },
  ],
  ['deep', '~a.b~', [['text', { name: 'a.b' }]], { a: { b: 'deep' } }],
  ['Ann Lee\n05/01/2030 2:05 PM', '~sign~', [['esignature', { name: 'sign' }]], { sign: 'Ann Lee' }],
  [
    'Aspirin, Knee',
    '~why~, ~why~',
    [
      ['string', { name: 'why' }],
      ['string', { name: 'why' }],
    ],
    { why: 'Aspirin', 'why 2': 'Knee' },
  ],
  ['Pulse: 70', null, [['string', { name: 'p', label: 'Pulse' }]], { p: 70 }],
])('the note reads %j', (text, output, questions, answers) => {
  expect(fill(output, questions, answers).text).toBe(text);
});

test('only a signature is kept with its time', () => {
  const questions: [string, object][] = [
    ['boolean', HEART],
    ['esignature', { name: 'sign', label: 'Name' }],
  ];
  expect(fill('', questions, { heart: true, sign: 'Ann Lee' }).responses).toEqual([
    { label: 'Murmur', name: 'heart', response: 'Present' },
    { label: 'Name', name: 'sign', response: 'Ann Lee', timestamp: expect.stringMatching(/^2030-05-01T14:05:00[+-]/) },
  ]);
});

test.each([
  ['Present', true],
  ['Absent', false],
  ['yes', true],
  ['no', false],
  ['Found', undefined],
  [undefined, undefined],
])('a yes or no that was stored as %j reopens as %j', (response, answer) => {
  expect(readStoredAnswer({ kind: 'boolean', config: HEART }, [{ name: 'heart', response }])).toBe(answer);
});

test('questions that no form can ask are left out', () => {
  const questions: unknown = [
    null,
    { kind: 'message', config: { name: 'a' } },
    { kind: 'string' },
    { kind: 'text', config: { name: 'b' } },
  ];
  expect(readTemplateFields({ id: 1, questions } as ChartTemplate)).toEqual([{ kind: 'text', config: { name: 'b' } }]);
  expect(readTemplateFields({ id: 1, questions: {} } as ChartTemplate)).toEqual([]);
});

test.each([
  ['Ann Lee', '  ann   LEE ', true],
  ['Ann Lee', 'Ann B. Lee', false],
  ['Ann ', 'Ann', false],
])('%j may sign as %j: %s', (name, typed, may) => {
  expect(isSignatureOf(name, typed)).toBe(may);
});

test.each([
  ['<b>I</b>, <span id="x" class="physician-name" > </span >', '<b>I</b>, {SIGNATURE}'],
  ['By ~signature~ on\n ~signature~', 'By {SIGNATURE} on ~signature~'],
])('what is typed stands in %j as a value', (output, verbiage) => {
  const typed = '<img src=x> {PRACTICE:name}';
  const preview = buildSignaturePreview(output, typed, '');
  expect(preview).toEqual({ verbiage: `<div style="display:block">${verbiage}</div>`, data: { signature: typed } });
});
