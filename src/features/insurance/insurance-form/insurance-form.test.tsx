import { fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { mergeHealthDocument } from '#/api/vault/document-merge';
import { keepBoth } from '#/api/vault/keep-both';
import type { InsuranceData } from '#/core/records/insurance';
import { get } from '#/core/utils/records';
import type { InstanceOf, PropsOf } from '#/framework/component/types';
import { pass, settle } from '#/testing/fake-time';
import { ACME, ANN, insuranceSetting, KID, PRACTICE_ID } from '#/testing/insurance-setting';
import { renderComponent } from '#/testing/render';
import { InsuranceForm } from './insurance-form';

const FIELD_SET = [
  { name: 'relationship_to_patient', kind: 'options', value: 'Self', options: ['Self', 'Spouse', 'Father'] },
  { name: 'policy_holder_first_name', kind: 'string', mask: 2 },
  { name: 'policy_holder_dob', kind: 'string', mask: 2 },
  { name: 'policy_number', kind: 'string' },
  { name: 'group_number', kind: 'string', required: false },
];
const SETTINGS = { accept_manual_insurance: true, supported_insurance_fields: FIELD_SET };
const STORED = { trading_partner_id: 3, trading_partner_name: 'Acme Health', policy_number: 'A1' };

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

async function show(
  props: Partial<PropsOf<typeof InsuranceForm>> = {},
  settings: Record<string, unknown> = SETTINGS,
  policy?: InsuranceData,
) {
  const setting = insuranceSetting(settings, { [ANN.vault_health_doc_id]: policy ?? {} });
  const reference = createRef<InstanceOf<typeof InsuranceForm>>();
  renderComponent(<InsuranceForm ref={reference} user={ANN} {...props} />, setting);
  await pass(100);
  const form = reference.current;
  if (!form) throw new Error('The form did not mount');
  const save = () => settle(() => form.saveInsuranceData().catch(() => {}));
  const saved = () =>
    setting.write.mock.calls.map(([, record, changes]) => ({ id: record?.id, insurance: get(changes, 'insurance') }));
  return { ...setting, form, save, saved };
}

const company = () => screen.getByLabelText('Insurance Company');
const findField = (caption: string) => screen.queryByLabelText(new RegExp(`^${caption}`));
const field = (caption: string) => screen.getByLabelText(new RegExp(`^${caption}`));

async function choose(text: string, option: string) {
  fireEvent(company(), 'focus');
  fireEvent.changeText(company(), text);
  await pass(300);
  fireEvent.press(screen.getByRole('option', { name: option }));
  await pass(100);
}

async function relate(relation: string) {
  fireEvent.press(screen.getByRole('combobox', { name: 'Relation To Policy Holder' }));
  fireEvent.press(screen.getByRole('option', { name: relation }));
  await pass(50);
}

const accept = () => fireEvent.press(screen.getByRole('checkbox'));

test('the insurer brings its questions and its agreement, and the patient holds the own policy', async () => {
  const { agree, save, saved } = await show();
  expect(findField('ID Number')).toBeNull();
  await choose('acme', 'Acme Health');
  expect(findField('Policy Holder DOB')).toBeNull();
  fireEvent.changeText(field('ID Number'), 'A1');
  accept();
  await save();
  const policy = {
    no_insurance: false,
    trading_partner_id: 3,
    trading_partner_handle: 'acme',
    trading_partner_name: 'Acme Health',
    trading_partner_label: 'Acme Health',
    relationship_to_patient: 'self',
    policy_holder_first_name: 'Ann',
    policy_holder_last_name: 'Lane',
    policy_holder_dob: '07/23/1988',
    policy_number: 'A1',
    group_number: null,
    unverified_since: expect.any(Number),
  };
  expect(saved()).toEqual([{ id: 'document-1', insurance: policy }]);
  expect(agree.mock.calls).toEqual([[{ practiceID: PRACTICE_ID, userID: ANN.id, terms: 'Bill my insurer' }]]);
});

test('a name that was typed over the chosen insurer and not chosen is refused', async () => {
  const { app, save, saved } = await show({}, {}, STORED);
  accept();
  fireEvent.changeText(company(), 'Blue River');
  await save();
  expect(app.toasts).toMatchObject([{ message: 'Value required for Insurance Company' }]);
  expect(saved()).toEqual([]);
});

test('an insurer that was typed in full and saved at once is chosen, and its questions are still to be answered', async () => {
  const { app, form, save, saved } = await show();
  fireEvent.changeText(company(), 'acme health');
  fireEvent(company(), 'blur');
  void form.saveInsuranceData().catch(() => {});
  await pass(100);
  await pass(100);
  expect(app.toasts).toMatchObject([{ message: expect.stringContaining('more than one field') }]);
  expect(saved()).toEqual([]);
  fireEvent.changeText(field('ID Number'), 'A1');
  accept();
  await save();
  expect(saved()).toMatchObject([{ insurance: { trading_partner_id: ACME.id, policy_number: 'A1' } }]);
});

test("a dependent's policy lies with the dependent, and the account agrees", async () => {
  const { agree, save, saved } = await show({ user: KID });
  await choose('acme', 'Acme Health');
  await relate('Spouse');
  fireEvent.changeText(field('Policy Holder Name'), 'Bob');
  await relate('Father');
  expect(field('Policy Holder Name')).toHaveDisplayValue('');
  fireEvent.changeText(field('Policy Holder Name'), 'Cal');
  fireEvent.changeText(field('Policy Holder DOB'), '01/02/1960');
  fireEvent.changeText(field('ID Number'), 'A1');
  accept();
  await save();
  const holder = { policy_holder_first_name: 'Cal', policy_holder_dob: '01/02/1960' };
  expect(saved()).toMatchObject([{ id: 'document-2', insurance: { relationship_to_patient: 'father', ...holder } }]);
  expect(agree.mock.calls).toMatchObject([[{ userID: ANN.id }]]);
});

test("the relations are named in the reader's language", async () => {
  const setting = insuranceSetting(SETTINGS, { [ANN.vault_health_doc_id]: STORED });
  Object.assign(setting.app, { getLocale: () => 'ru_RU' });
  renderComponent(<InsuranceForm user={ANN} />, setting);
  await pass(100);
  fireEvent.press(screen.getByRole('combobox', { name: 'Родство со страхователем' }));
  screen.getByRole('option', { name: 'Отец' });
});

test('a typed-in insurer has other terms, which must be accepted anew', async () => {
  const { app, save, saved } = await show({}, { accept_manual_insurance: true });
  await choose('acme', 'Acme Health');
  accept();
  fireEvent.changeText(company(), 'ACME health ');
  await pass(500);
  expect(screen.queryByText(/^Not on File/)).toBeNull();
  await choose('blue river', 'Not on File: Blue River');
  await save();
  expect(app.toasts).toMatchObject([{ message: 'You must accept the insurance agreement' }]);
  accept();
  await save();
  const insurer = { trading_partner_id: null, trading_partner_handle: null, trading_partner_name: 'Blue River' };
  expect(saved()).toMatchObject([{ insurance: insurer }]);
});

test('an emptied answer is stored as empty, and the insurer stays as it was chosen', async () => {
  const insurer = { trading_partner_handle: 'acme', trading_partner_label: 'Acme Health (Oregon)' };
  const stored = { ...STORED, ...insurer, group_number: 'G-20' };
  const { save, saved } = await show({}, SETTINGS, stored);
  fireEvent.changeText(field('Group Number'), '');
  accept();
  await save();
  const [change] = saved();
  const { insurance } = mergeHealthDocument({ insurance: stored }, { insurance: change?.insurance }, {}, { time: 0 });
  expect(insurance).toMatchObject({ ...STORED, ...insurer });
  expect(insurance?.group_number || '').toBe('');
});

test('another number is not taken for verified, though the one before it was since the form was opened', async () => {
  const { save, saved, write } = await show({}, SETTINGS, { ...STORED, unverified_since: 1 });
  fireEvent.changeText(field('ID Number'), 'B2');
  accept();
  await save();
  const newest = { insurance: { ...STORED, unverified_since: null } };
  const mine = mergeHealthDocument(newest, { insurance: saved()[0]?.insurance }, {}, { time: 0 });
  const { insurance } = keepBoth(write.mock.lastCall?.[3]?.seen ?? {}, newest, mine);
  expect(insurance).toMatchObject({ policy_number: 'B2', unverified_since: expect.any(Number) });
});

test('a policy after an earlier "no insurance" takes that back', async () => {
  const { save, saved } = await show({ disallowNoInsurance: false }, SETTINGS, { no_insurance: true });
  await choose('acme', 'Acme Health');
  fireEvent.changeText(field('ID Number'), 'A1');
  accept();
  await save();
  expect(saved()).toMatchObject([{ insurance: { no_insurance: false, policy_number: 'A1' } }]);
});

test.each([
  [false, 0],
  [true, 1],
])('validated insurance required: %p; after an earlier "no" there are %d company fields', async (required, count) => {
  await show({}, { require_validated_insurance: required }, { no_insurance: true });
  expect(screen.queryAllByLabelText('Insurance Company')).toHaveLength(count);
});

test.each([[undefined], ['[]'], [{ name: 'x' }], [[null, 5, {}, { name: 'no_insurance', kind: 'checkbox' }]]])(
  'the field set %j leaves the company usable',
  async (supported_insurance_fields) => {
    const { save, saved } = await show({}, { supported_insurance_fields });
    await choose('acme', 'Acme Health');
    accept();
    await save();
    expect(saved()).toMatchObject([{ insurance: { trading_partner_id: ACME.id, no_insurance: false } }]);
  },
);

test('a policy that could not be loaded is not written over, and can be loaded again', async () => {
  const setting = insuranceSetting(SETTINGS, { [ANN.vault_health_doc_id]: STORED });
  setting.read.mockRejectedValueOnce(new Error('The vault is down'));
  const form = createRef<InstanceOf<typeof InsuranceForm>>();
  renderComponent(<InsuranceForm ref={form} user={ANN} />, setting);
  await pass(100);
  await settle(() => form.current?.saveInsuranceData().catch(() => {}));
  expect(setting.app.toasts).toMatchObject([{ message: 'The vault is down' }]);
  expect(setting.write).not.toHaveBeenCalled();

  fireEvent.press(screen.getByText('Try Again'));
  await pass(100);
  expect(field('ID Number')).toHaveDisplayValue('A1');
});

test('insurers that could not be loaded are not taken for none', async () => {
  const { app } = await show();
  jest.spyOn(app.api.ombrixAPI, 'getTradingPartners').mockRejectedValueOnce(new Error('Offline'));
  fireEvent(company(), 'focus');
  fireEvent.changeText(company(), 'acme');
  await pass(300);
  expect(screen.getByRole('alert')).toHaveTextContent('Offline');
  fireEvent.press(screen.getByText('Try Again'));
  await pass(300);
  expect(screen.getByRole('option', { name: 'Acme Health' })).toBeOnTheScreen();
});

test('what is typed while an earlier answer is taken over stays', async () => {
  await show({}, SETTINGS, STORED);
  fireEvent.changeText(field('ID Number'), 'B');
  fireEvent(field('ID Number'), 'blur');
  fireEvent.changeText(field('ID Number'), 'B2');
  await pass(100);
  expect(field('ID Number')).toHaveDisplayValue('B2');
});

test('to read, the form shows the holder and what only the older layout has', async () => {
  const policy = { ...STORED, relationship_to_patient: 'self', policy_holder_first_name: 'Ann', policy_number: '' };
  await show({ reviewState: true }, SETTINGS, { ...policy, old_insurance: { policy_number: 'Old' } });
  expect(field('Policy Holder Name')).toHaveDisplayValue('Ann');
  expect(field('ID Number')).toHaveDisplayValue('Old');
  expect(screen.queryByRole('checkbox')).toBeNull();
});
