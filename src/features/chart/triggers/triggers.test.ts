/*
 * Runs trigger definitions against one made-up visit and checks the collected values, then checks
 * how fixed data are written for each content type and version. `collect` builds a full context
 * around the requested keys, and `read` narrows that to a single value. The expected bodies below
 * are shared by the rows of the request table, which also checks that a version given by the
 * caller wins over the definition's.
 */
import type { HealthDocument } from '#/core/records/health-record';
import { get, type PlainRecord } from '#/core/utils/records';
import { collectTriggerData, TRIGGER_KEY_MAP, type TriggerContext, type TriggerDefinition } from './trigger-data';
import { buildTriggerRequest } from './trigger-request';

/**
 * Holds both shapes of an answer, the reason's plain one and the intake's nested one, and both
 * kinds of note, one typed and one made from a template.
 */
const visitPHI: HealthDocument = {
  reason: { label: 'Why?', response: 'Cough' },
  description: [{ label: 'Since?', response: { response: 'May' } }],
  chart: [
    { label: 'Plan', value: 'Rest' },
    {
      label: 'Exam',
      value: 'Fine. Ann Lee',
      generated_from_dynamic_template_id: 7,
      concise_template_responses: [
        { name: 'heart', label: 'Heart', response: 'Fine' },
        { name: 'esignature', label: 'Signed', response: 'Ann Lee', timestamp: '2030-01-01T10:00:00-08:00' },
      ],
    },
  ],
};
/**
 * "none", an empty text and a repeated "pollen" must all vanish from the joined allergies, while
 * the `false` of the question must survive as an answer.
 */
const phh = {
  allergies_general: ['none', 'pollen'],
  allergies_medications: ['pollen', '', 'penicillin'],
  questions: [{ label: 'Smoker', value: false }],
};
/**
 * The values share the prefix "secret-", so one search through the written data finds any that
 * slipped in. The names cover both the token and the key endings.
 */
const SECRETS = {
  vault_access_token: 'secret-1',
  vault_access_key: 'secret-2',
  vault_secret_key: 'secret-3',
  secure_authentication_token: 'secret-4',
};

/**
 * Takes the receiver's name first and the data key second, the other way round from an entry.
 * `changes` replaces whole members of the context: a given `visit` loses the id and attachments
 * below.
 */
const collect = (keys: Record<string, string>, changes: PlainRecord = {}) => {
  const context: unknown = {
    config: { zemloxEndpoint: 'https://vault.test/v1' },
    currentUser: { id: 5, first_name: 'Maya', ...SECRETS },
    patient: { id: 2, phone_home: '5035550100', gender: null, ...SECRETS },
    patientAddress: { line1: '1 Elm', line2: '' },
    patientPHI: { phh },
    practice: {
      name: 'Elm Clinic',
      members_meta: [{ id: 5, ...SECRETS }],
      preferences: [{ owner_type: 'Practice', name: 'lab_api_key', value: 'secret-5' }],
    },
    prescriptions: [{ id: 1, drug_name: 'Amoxicillin', is_dme: false }],
    trigger: { data: [null, ...Object.entries(keys).map(([foreign_key, key]) => ({ key, foreign_key }))] },
    visit: { id: 9, state: 'paid', vault_id: 'v', attachments: [{ blob_id: 'b1' }, { blob_id: 'b2' }] },
    visitPHI,
    ...changes,
  };
  return collectTriggerData(context as TriggerContext);
};
const read = (key: string, changes?: PlainRecord) => collect({ value: key }, changes).value;

// A stored null has to come out as null, but the inherited `toString` as undefined. The older
// names `patient.phone` and `visitPHI.chart` must lead to the mapped values, not to the plain
// path.
test.each<[string, unknown]>([
  ['patient.phone', '5035550100'],
  ['patient_address', '1 Elm'],
  ['patient_gender', null],
  ['practice.name', 'Elm Clinic'],
  ['phh_allergies', ['pollen', 'penicillin']],
  ['phh_conditions', []],
  ['phh_questions', [{ label: 'Smoker', response: false }]],
  ['physician_id', ''],
  ['visit_id', '9'],
  ['visit_paid', true],
  ['visit_copay', '0.00'],
  ['visit_chart_note_one', 'Rest'],
  ['visit_intake_description_one', 'May'],
  ['prescriptions', [{ drug_name: 'Amoxicillin' }]],
  [
    'visit_request_questions',
    [
      { label: 'Why?', response: 'Cough' },
      { label: 'Since?', response: 'May' },
    ],
  ],
  [
    'visitPHI.chart',
    [
      { label: 'Plan', value: 'Rest' },
      { label: 'Heart', value: 'Fine' },
      { label: 'Signed', value: 'Ann Lee', timestamp: '2030-01-01T10:00:00-08:00' },
    ],
  ],
  ['toString', undefined],
])('%s gives %j', (key, value) => {
  expect(read(key)).toEqual(value);
});

test('every value can be read from an empty visit', () => {
  // The endpoint and the user's keys are still there, so the empty attachment text comes from
  // joining no links. The chart is a text where a list is expected.
  const nothing = { patientPHI: {}, visitPHI: { chart: 'broken' }, visit: {}, patient: {}, prescriptions: null };
  // Counts the map with its numbered keys, five for notes and ten for intake answers; adding or
  // removing a key changes the number.
  expect(Object.keys(TRIGGER_KEY_MAP)).toHaveLength(58);
  expect(() => Object.keys(TRIGGER_KEY_MAP).map((key) => read(key, nothing))).not.toThrow();
  expect(read('visit_attachments', nothing)).toBe('');
  expect(
    read('visit_copay', { visit: { copayAmount: { fractional: 1250, currency: { subunit_to_unit: 100 } } } }),
  ).toBe('12.50');
  expect([{}, { copay: { price: 40 } }].map((visit) => read('visit_copay', { visit }))).toEqual(['0.00', '40.00']);
});

test('no definition gets at a token or key, though attachment links are signed', () => {
  const wanted = ['currentUser', 'patient', 'practice', 'practice.members_meta', 'practice.preferences.0.value'];
  const single = Object.keys(SECRETS).map((name) => `currentUser.${name}`);
  // The keys are numbered in order, so `field0` is the whole current user. Its first name shows
  // that the record was sent and only its secrets were left out.
  const sent = collect(Object.fromEntries([...wanted, ...single].map((key, index) => [`field${index}`, key])));
  expect(get(sent, 'field0.first_name')).toBe('Maya');
  expect(JSON.stringify(sent)).not.toContain('secret-');
  expect(String(read('visit_attachments')).split(',')).toEqual([
    expect.stringMatching(/^https:\/\/vault\.test\/v1\/download\/\?access_key=secret-2&.*signature=/),
    expect.stringMatching(/^https:/),
  ]);
});

/**
 * One answer lies in `response`, one in `value` and one is missing, which the oldest form writes
 * as "Rash:".
 */
const QUESTIONS = [{ label: 'Fever', response: 'Yes' }, { label: 'Cough', value: 'No' }, { label: 'Rash' }];
/**
 * The oldest form leaves out `paid` and `deep`, being neither text nor list, and writes the empty
 * list as an empty text. The pairs by path keep the first two and have nothing for the empty list.
 */
const DATA = { name: 'Ann', paid: true, list: ['a', 'b'], none: [], q: QUESTIONS, deep: { a: 1 } };
const LEGACY = [
  { name: 'name', value: 'Ann' },
  { name: 'list', value: 'a, b' },
  { name: 'none', value: '' },
  { name: 'q[]', value: 'Fever:Yes' },
  { name: 'q[]', value: 'Cough:No' },
  { name: 'q[]', value: 'Rash:' },
];
const FIELDS = [
  { name: 'name', value: 'Ann' },
  { name: 'paid', value: true },
  { name: 'list[0]', value: 'a' },
  { name: 'list[1]', value: 'b' },
  { name: 'q[0][label]', value: 'Fever' },
  { name: 'q[0][response]', value: 'Yes' },
  { name: 'q[1][label]', value: 'Cough' },
  { name: 'q[1][value]', value: 'No' },
  { name: 'q[2][label]', value: 'Rash' },
  { name: 'deep[a]', value: 1 },
];
const [FORM, JSON_TYPE] = ['application/x-www-form-urlencoded', 'application/json'];

// Each row gives the definition's content type and version, then the expected header and body. A
// form body knows only two ways of writing, so version 2 gives the pairs by path there. The
// version "first" counts as 0, which also makes the form type the default.
test.each<[string | undefined, number | string | undefined, string, object]>([
  [FORM, undefined, FORM, LEGACY],
  [FORM, 2, FORM, FIELDS],
  [JSON_TYPE, 0, JSON_TYPE, DATA],
  [JSON_TYPE, 1, JSON_TYPE, FIELDS],
  [JSON_TYPE, 3, JSON_TYPE, LEGACY],
  ['text/plain', 1, 'text/plain', DATA],
  [undefined, 'first', FORM, LEGACY],
  [undefined, '2', JSON_TYPE, DATA],
  [undefined, 1, JSON_TYPE, FIELDS],
  [undefined, -1, JSON_TYPE, DATA],
])('the content type %s and version %j send %s', (content_type, version, type, body) => {
  // The oldest form writes "label:answer" lines only for known question lists, which it recognizes
  // by this data key and not by the name `q`.
  const data = [{ key: 'phh_questions', foreign_key: 'q' }];
  const trigger: TriggerDefinition = {
    name: 'lab',
    method: 'POST',
    url: 'https://lab.test/in',
    content_type,
    version,
    data,
  };
  const request = { method: 'POST', url: 'https://lab.test/in', data: body, headers: { 'Content-Type': type } };
  expect(buildTriggerRequest(trigger, DATA)).toEqual(request);
  // The definition's 7 has to lose against the given version. `Number` makes NaN of undefined and
  // "first", which the fallback turns into the 0 that these rows stand for.
  expect(buildTriggerRequest({ ...trigger, version: 7 }, DATA, Number(version) || 0)).toEqual(request);
});
