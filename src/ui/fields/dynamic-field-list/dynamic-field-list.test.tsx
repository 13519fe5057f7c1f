import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { get } from '#/core/utils/records';
import type { InstanceOf, PropsOf } from '#/framework/component/types';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { renderComponent } from '#/testing/render';
import type { Form } from '#/ui/fields/form/form';
import { DynamicFieldList } from './dynamic-field-list';

type ListProps = PropsOf<typeof DynamicFieldList>;

beforeEach(() => {
  jest.useFakeTimers();
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });
});
afterEach(() => jest.useRealTimers());

function ask(fields: ListProps['fields'], props?: Partial<ListProps>) {
  const form = createRef<InstanceOf<typeof Form>>();
  const view = renderComponent(<DynamicFieldList {...props} fields={fields} formRef={form} />);
  const problem = async () =>
    act(async () => form.current?.validate().catch((failure: unknown) => get(failure, 'errors.0.message')));
  return { ...view, problem, answers: () => form.current?.value() };
}

const press = (role: string, name: string) => fireEvent.press(screen.getByRole(role, { name }));
const type = (testID: string, text: string) => fireEvent.changeText(screen.getByTestId(testID), text);

test.each([false, true])('each kind of choice gives its answer (captions above: %s)', async (externalCaption) => {
  const { answers, problem } = ask(
    [
      { name: 'smokes', kind: 'boolean', label: 'Smoker' },
      { name: 'consent', kind: 'checkbox', label: 'Consent' },
      { name: 'policy.type', kind: 'options', label: 'Plan', options: ['HMO', 'PPO'] },
      { name: 'gender', kind: 'gender', label: 'Gender', value: 'F' },
      { name: 'stars', kind: 'rating', label: 'Our service' },
      { name: 'source', kind: 'hidden', value: 'kiosk' },
    ],
    { externalCaption },
  );
  expect(await problem()).toBe('There is more than one field that is required');
  expect(screen.getByText('Our service')).toBeVisible();
  expect(screen.queryByText('<no caption>')).toBeNull();

  press('radio', 'No');
  press('checkbox', 'Consent');
  press('combobox', 'Plan');
  press('option', 'PPO');
  press('radio', '4/5');
  expect(await problem()).toBeUndefined();
  expect(answers()).toEqual({
    smokes: false,
    consent: true,
    policy: { type: 'PPO' },
    gender: 'female',
    stars: 4,
    source: 'kiosk',
  });

  press('checkbox', 'Consent');
  expect(await problem()).toBe('Value required for Consent');
});

test.each([false, true])('a list that is saved takes nothing (captions above: %s)', (externalCaption) => {
  const fields = [
    { name: 'smokes', kind: 'boolean', label: 'Smoker' },
    { name: 'reason', label: 'Reason' },
  ];
  const { answers } = ask(fields, { externalCaption, disabled: true });
  press('radio', 'No');
  expect(screen.getByTestId('question2')).toBeDisabled();
  expect(answers()).toEqual({ smokes: null, reason: null });
});

test.each(['Allergies, if any', 'Time: morning', 'Weight (kg)', 'Left\\'])('"%s" keeps its message', async (label) => {
  expect(await ask([{ name: 'answer', label }]).problem()).toBe(`Value required for ${label}`);
});

test('an option named like a question takes no answer away', () => {
  const { answers } = ask([
    { name: 'other', label: 'Details', value: 'Since May' },
    { name: 'pain', kind: 'radio-options', options: ['Pain', 'Other', { label: 'Fever', value: 'hot' }] },
  ]);
  press('radio', 'Fever');
  expect(answers()).toEqual({ other: 'Since May', pain: 'hot', fever: true });
  press('radio', 'Pain');
  press('radio', 'Pain');
  expect(answers()).toEqual({ other: 'Since May', pain: 'Pain', fever: false });
});

test('a required address names its missing part and accepts a whole answer', async () => {
  const { answers, problem } = ask([{ name: 'home', kind: 'address', label: 'Home', value: { id: 7, state: 'CA' } }]);
  type('addressLine1', '12 Main St');
  type('zipCode', '95112');
  expect(await problem()).toBe('City required');
  type('city', 'San Jose');
  expect(await problem()).toBeUndefined();
  expect(answers()).toMatchObject({
    home: { id: 7, line1: '12 Main St', city: 'San Jose', state: 'CA', zip: '95112' },
  });
});

test('a chart question outside a chart keeps what is typed as its answer', async () => {
  const { answers, problem } = ask([{ name: 'history', kind: 'chart', label: 'History' }]);
  type('question1', 'Since May');
  expect(await problem()).toBeUndefined();
  expect(answers()).toEqual({ history: 'Since May' });
});

test('masks drop questions but keep the numbering, and optional ones say so', async () => {
  const fields = [{ name: 'a', mask: 2 }, null, { name: 'b', label: 'Notes', mask: 3, required: false }];
  const { answers, problem } = ask(fields, { mask: 253 });
  expect(screen.getByTestId('question3')).toHaveAccessibleName('Notes (optional)');
  expect(answers()).toEqual({ b: null });
  expect(await problem()).toBeUndefined();
});

test('unknown kinds and broken questions leave the form standing', () => {
  const broken: ListProps['fields'] = JSON.parse(`[
    {}, {}, {}, "text", { "name": 5, "label": { "en": "?" } }, { "kind": "message" }, { "kind": "chart" },
    { "kind": "options", "options": [1, {}, null] }, { "kind": "radio-options", "options": null },
    { "kind": "address", "value": "" }, { "name": "odd", "kind": "constructor", "testID": "odd" }
  ]`);
  const { answers } = ask(broken, { externalCaption: true });
  type('odd', 'typed');
  expect(answers()).toMatchObject({ odd: 'typed' });
});
