import type { HealthDocument } from '#/core/records/health-record';
import { keepBoth } from './keep-both';

const note = (value: string, label = 'History') => ({ label, value });
const form = (value: string, response: string) => ({
  ...note(value),
  generated_from_dynamic_template_id: 7,
  concise_template_responses: [{ name: 'esignature', response, timestamp: `as ${response} signed` }],
});

describe('what two people have made of one note', () => {
  test.each([
    ['Cough.', 'Cough. Since May. Worse at night.', 'Cough. dry', 'Cough. dry\nSince May. Worse at night.'],
    ['No pain. No fever.', 'Pain at night. No fever.', 'No pain. Fever.', 'Pain at night. Fever.'],
    ['Allergic to', 'Allergic to nothing', 'Allergic to penicillin', 'Allergic to nothing\nAllergic to penicillin'],
    ['Dose 3.5 mg', 'Dose 3.0 mg', 'Dose 4.5 mg', 'Dose 3.0 mg\nDose 4.5 mg'],
    ['Normal.\nNormal.', 'Normal.\nNormal.\nTired.', 'Normal.', 'Normal.\nTired.'],
    ['Normal.\nNormal.', 'Normal.\nTired.', 'Normal.\nWeak.', 'Normal.\nTired.\nWeak.'],
    ['Amoxicillin', 'Amoxicillin\n10 mg', 'Amoxicillin\nIbuprofen', 'Amoxicillin\n10 mg\nIbuprofen'],
    ['', 'Amoxicillin\n10 mg', 'Ibuprofen\n10 mg', 'Amoxicillin\n10 mg\nIbuprofen\n10 mg'],
    [
      'Amoxicillin 500 mg p.o.',
      'Amoxicillin 500 mg p.o. t.i.d. for 7 days.',
      'Amoxicillin 500 mg p.o. Rest. Dr. Lee calls',
      'Amoxicillin 500 mg p.o. t.i.d. for 7 days.\nAmoxicillin 500 mg p.o. Rest. Dr. Lee calls',
    ],
    ['Rest', 'Rest.\nFluids.', 'Rest ', 'Rest.\nFluids.'],
    ['', 'Lungs:\nNormal.', 'Skin:\nNormal.', 'Lungs:\nNormal.\nSkin:\nNormal.'],
    ['', 'боль', 'боль', 'боль'],
  ])('%j: %j and %j make %j', (seen, theirs, mine, both) => {
    const onJoin = jest.fn();
    const write = (value: string): HealthDocument => ({ chart: [note(value)] });
    expect(keepBoth(write(seen), write(theirs), write(mine), { onJoin })).toEqual(write(both));
    expect(onJoin).toHaveBeenCalledTimes(both === theirs ? 0 : 1);
  });
});

test.each<[string, HealthDocument, HealthDocument, HealthDocument, HealthDocument]>([
  [
    'entries of a list are told apart by their labels',
    { phh: { allergies: ['Latex', 'Eggs'] } },
    { phh: { allergies: ['Pollen', 'Latex', 'Eggs'] } },
    { phh: { allergies: [{ label: 'Bees' }, 'Latex'] } },
    { phh: { allergies: ['Pollen', { label: 'Bees' }, 'Latex'] } },
  ],
  [
    'a form that was filled long ago brings only what was changed in it',
    { insurance: { policy_number: '1', group_number: 'A', provider_phone: '1' } },
    { insurance: { policy_number: '1', group_number: 'A', provider_phone: '2' } },
    { insurance: { policy_number: '1', group_number: 'B', provider_phone: '1' } },
    { insurance: { policy_number: '1', group_number: 'B', provider_phone: '2' } },
  ],
  [
    'whoever has no insurance keeps nothing of the policy that they saw',
    { insurance: { policy_number: '1', group_number: 'A' } },
    { insurance: { policy_number: '1', group_number: 'B' } },
    { insurance: { no_insurance: true } },
    { insurance: { no_insurance: true } },
  ],
  [
    'and removes none that they did not see',
    { insurance: {} },
    { insurance: { policy_number: '1' } },
    { insurance: { no_insurance: true } },
    { insurance: { policy_number: '1' } },
  ],
  [
    'of two insurers the one stays that came first, with nothing of the other',
    { insurance: { trading_partner_id: 1, policy_number: '1', group_number: 'A' } },
    { insurance: { trading_partner_id: 2, policy_number: '2', group_number: 'A' } },
    { insurance: { trading_partner_id: 1, policy_number: '3', group_number: 'B' } },
    { insurance: { trading_partner_id: 2, policy_number: '2', group_number: 'A' } },
  ],
  [
    'so it is with two policies of one insurer',
    { insurance: { trading_partner_id: 1, policy_number: '1', group_number: 'A' } },
    { insurance: { trading_partner_id: 1, policy_number: '2', group_number: 'A' } },
    { insurance: { trading_partner_id: 1, policy_number: '1', group_number: 'B' } },
    { insurance: { trading_partner_id: 1, policy_number: '2', group_number: 'A' } },
  ],
  [
    'and with two policy holders',
    {
      insurance: { relationship_to_patient: 'self', policy_holder_first_name: 'Ann', policy_holder_last_name: 'Lane' },
    },
    {
      insurance: {
        relationship_to_patient: 'spouse',
        policy_holder_first_name: 'Bob',
        policy_holder_last_name: 'Lane',
      },
    },
    { insurance: { relationship_to_patient: 'self', policy_holder_first_name: 'Ann', policy_holder_last_name: 'Fox' } },
    {
      insurance: {
        relationship_to_patient: 'spouse',
        policy_holder_first_name: 'Bob',
        policy_holder_last_name: 'Lane',
      },
    },
  ],
  [
    'a policy that replaces the one that was seen keeps nothing of it',
    { insurance: { policy_number: '1', group_number: 'A' } },
    { insurance: { policy_number: '1', group_number: 'A', provider_phone: '2' } },
    { insurance: { policy_number: '2', group_number: 'A' } },
    { insurance: { policy_number: '2', group_number: 'A' } },
  ],
  [
    'of an answer that is chosen, the later one stays',
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: null }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'No' }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'Yes' }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'Yes' }] } },
  ],
  [
    'a note that a form has made is that of one of them, whole',
    { chart: [form('No', 'Lee')] },
    { chart: [form('Yes', 'Ann')] },
    { chart: [form('Never', 'Lee')] },
    { chart: [form('Never', 'Lee')] },
  ],
  [
    'a note that one deletes keeps what the other has just added to it',
    { chart: [note('Old.'), note('Fine', 'Exam')] },
    { chart: [note('Old. New.'), note('Fine', 'Exam')] },
    { chart: [] },
    { chart: [note('New.')] },
  ],
  [
    'also where the other writes later',
    { chart: [note('Old.')] },
    { chart: [] },
    { chart: [note('Old. New.')] },
    { chart: [note('New.')] },
  ],
])('%s', (_name, seen, theirs, mine, both) => {
  expect(keepBoth(seen, theirs, mine)).toEqual(both);
  expect(keepBoth(seen, both, mine)).toBe(both);
});

test('of two policies that were both written unread, the own one is put back whole', () => {
  const write = (policy_number: string, group_number: string) => ({ insurance: { policy_number, group_number } });
  const [seen, theirs, mine] = [write('1', 'A'), write('2', 'B'), write('3', 'A')];
  expect(keepBoth(seen, theirs, mine, { areWritten: true })).toEqual(mine);
});
