import type { Platform } from '../area';
import { demoPractice } from '../practices/seed';
import { seededUser } from '../users/seed';
import { createVisitType, type NewVisitType, offerVisitType } from './offers';

const VISIT_TYPES: NewVisitType[] = [
  {
    name: 'Urgent Care',
    description: 'Colds, fever, infections and other things that cannot wait.',
    questions: [
      { name: 'symptoms', label: 'Please describe your symptoms.', kind: 'text', required: true },
      { name: 'onset', label: 'When did they start?', kind: 'options', options: ['Today', 'This week', 'Longer ago'] },
      { name: 'fever', label: 'Do you have a fever?', kind: 'boolean' },
    ],
  },
  {
    name: 'Skin Concern',
    description: 'Rashes, bites and moles. A picture helps.',
    questions: [
      { name: 'place', label: 'Where on the body is it?', kind: 'string', required: true },
      { name: 'itching', label: 'Does it itch or hurt?', kind: 'boolean' },
    ],
    settings: { billing_default_price_cents: 5900 },
  },
  {
    name: 'Follow-up',
    description: 'Talk about how a treatment is going.',
    questions: [{ name: 'progress', label: 'How have you been since your last visit?', kind: 'text' }],
    settings: { billing_default_price_cents: 2900 },
  },
];

export function seedVisitTypes(platform: Platform): void {
  const provider = seededUser(platform, 'provider@example.test');
  for (const fields of VISIT_TYPES)
    offerVisitType(platform, createVisitType(platform, demoPractice(platform), fields), provider);
}
