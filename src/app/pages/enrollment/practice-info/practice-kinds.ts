/** The types of practice that an owner can choose from. Each text is both caption and value. */
export const PRACTICE_KINDS = [
  'Behavioral Health',
  'Cardiology',
  'Concierge',
  'Dermatology',
  'Holistic',
  'MMJ',
  'OB/GYN',
  'Orthopedics',
  'Other Specialty',
  'Pain Management',
  'Pediatrics',
  'Pharma',
  'Primary Care',
  'Urgent Care',
  'Wellness',
];
