import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { isProvider } from '../data/user';
import { demoPractice, neighbourPractice } from '../practices/seed';
import { createVisitType, type NewVisitType, offerVisitType } from './offers';

/** The demo practice wants a card for whatever costs something. */
const BILLING = {
  billing_require_credit_card: 'as-required',
  billing_reasons_for_no_charge: [
    'Follow-up on an earlier visit',
    'Technical problems',
    'The patient was referred elsewhere',
  ],
};

const VISIT_TYPES: NewVisitType[] = [
  {
    name: 'Urgent Care',
    description: 'Colds, fever, infections and other things that cannot wait.',
    questions: [
      { name: 'symptoms', label: 'Please describe your symptoms.', kind: 'text', required: true },
      { name: 'onset', label: 'When did they start?', kind: 'options', options: ['Today', 'This week', 'Longer ago'] },
      { name: 'fever', label: 'Do you have a fever?', kind: 'boolean' },
    ],
    settings: BILLING,
  },
  {
    name: 'Skin Concern',
    description: 'Rashes, bites and moles. A picture helps.',
    questions: [
      { name: 'place', label: 'Where on the body is it?', kind: 'string', required: true },
      { name: 'itching', label: 'Does it itch or hurt?', kind: 'boolean' },
    ],
    settings: { ...BILLING, billing_default_price_cents: 5900 },
  },
  {
    name: 'Follow-up',
    description: 'Talk about how a treatment is going.',
    questions: [{ name: 'progress', label: 'How have you been since your last visit?', kind: 'text', required: false }],
    settings: { ...BILLING, billing_default_price_cents: 2900 },
  },
];

const NEIGHBOUR_VISIT_TYPE: NewVisitType = {
  name: 'Mole Check',
  description: 'Have a dermatologist look at a mole or a spot that has changed.',
  questions: [{ name: 'change', label: 'What has changed, and since when?', kind: 'text', required: true }],
  settings: { billing_default_price_cents: 7900 },
};

function offerByAll(platform: Platform, practice: Practice, visitTypes: NewVisitType[]): void {
  const providers = platform.data.membersOf(practice).filter(isProvider);
  for (const fields of visitTypes) {
    const visitType = createVisitType(platform, practice, fields);
    for (const provider of providers) offerVisitType(platform, visitType, provider);
  }
}

export function seedVisitTypes(platform: Platform): void {
  offerByAll(platform, demoPractice(platform), VISIT_TYPES);
  offerByAll(platform, neighbourPractice(platform), [NEIGHBOUR_VISIT_TYPE]);
}
