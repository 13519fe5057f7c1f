import type { TextTermKey } from '#/locales/terms';

/** The types of practice that an owner can choose from: what the server stores, and its caption. */
export const PRACTICE_KINDS: [value: string, caption: TextTermKey][] = [
  ['Behavioral Health', 'practice_kind_behavioral_health'],
  ['Cardiology', 'practice_kind_cardiology'],
  ['Concierge', 'practice_kind_concierge'],
  ['Dermatology', 'practice_kind_dermatology'],
  ['Holistic', 'practice_kind_holistic'],
  ['MMJ', 'practice_kind_mmj'],
  ['OB/GYN', 'practice_kind_ob_gyn'],
  ['Orthopedics', 'practice_kind_orthopedics'],
  ['Other Specialty', 'practice_kind_other_specialty'],
  ['Pain Management', 'practice_kind_pain_management'],
  ['Pediatrics', 'practice_kind_pediatrics'],
  ['Pharma', 'practice_kind_pharma'],
  ['Primary Care', 'practice_kind_primary_care'],
  ['Urgent Care', 'practice_kind_urgent_care'],
  ['Wellness', 'practice_kind_wellness'],
];
