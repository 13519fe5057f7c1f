import type { HealthDocument } from '#/core/records/health-record';
import { holdsChange, keepBoth } from './keep-both';

const note = (value: string, label = 'History') => ({ label, value });

describe('what two people have made of one note', () => {
  test.each([
    ['Cough.', 'Cough. Since May. Worse at night.', 'Cough. dry', 'Cough. dry\nSince May. Worse at night.'],
    ['No pain. No fever.', 'Pain at night. No fever.', 'No pain. Fever.', 'Pain at night. Fever.'],
    ['Allergic to', 'Allergic to nothing', 'Allergic to penicillin', 'Allergic to penicillin\nAllergic to nothing'],
    ['Dose 3.5 mg', 'Dose 3.0 mg', 'Dose 4.5 mg', 'Dose 4.5 mg\nDose 3.0 mg'],
    ['Normal.\nNormal.', 'Normal.\nNormal.\nTired.', 'Normal.', 'Normal.\nTired.'],
    ['Normal.\nNormal.', 'Normal.\nTired.', 'Normal.\nWeak.', 'Normal.\nWeak.\nTired.'],
    [
      'Pale. Slow',
      'Weak. Slow pulse. Pale. Tired.',
      'Pale. Slow\nTired. Cold.',
      'Weak. Slow pulse. Pale. Tired.\nCold.',
    ],
    ['', 'Lungs:\nNormal.', 'Skin:\nNormal.', 'Skin:\nNormal.\nLungs:\nNormal.'],
    ['', 'боль', 'боль', 'боль'],
  ])('%j: %j and %j make %j', (seen, theirs, mine, both) => {
    const onJoin = jest.fn();
    const write = (value: string): HealthDocument => ({ chart: [note(value)] });
    expect(keepBoth(write(seen), write(theirs), write(mine), onJoin)).toEqual(write(both));
    expect(onJoin).toHaveBeenCalledTimes(both === theirs ? 0 : 1);
  });
});

test.each<[string, HealthDocument, HealthDocument, HealthDocument, HealthDocument]>([
  [
    'entries of a list are told apart by their labels',
    { phh: { allergies: ['Latex', 'Eggs'] } },
    { phh: { allergies: ['Pollen', 'Latex', 'Eggs'] } },
    { phh: { allergies: [{ label: 'Bees' }, 'Latex'] } },
    { phh: { allergies: [{ label: 'Bees' }, 'Latex', 'Pollen'] } },
  ],
  [
    'a form that was filled long ago brings only what was changed in it',
    { insurance: { policy_number: '1', group_number: 'A' } },
    { insurance: { policy_number: '2', group_number: 'A' } },
    { insurance: { policy_number: '1', group_number: 'B' } },
    { insurance: { policy_number: '2', group_number: 'B' } },
  ],
  [
    'whoever has no insurance keeps nothing of a policy',
    { insurance: { policy_number: '1' } },
    { insurance: { policy_number: '2' } },
    { insurance: { no_insurance: true } },
    { insurance: { no_insurance: true } },
  ],
  [
    'of an answer that is chosen, the later one stays',
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: null }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'No' }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'Yes' }] } },
    { phh: { questions: [{ label: 'Smoke?', kind: 'boolean', value: 'Yes' }] } },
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
  expect(holdsChange(both, seen, mine)).toBe(true);
  expect(holdsChange(theirs, seen, mine)).toBe(false);
});
