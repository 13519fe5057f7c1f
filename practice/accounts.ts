export const DEMO_HANDLE = 'demo';

/** The one password of all seeded accounts. They exist only in memory, on the loopback interface. */
export const PRACTICE_PASSWORD = process.env.PRACTICE_PASSWORD || 'Practice-2468!';

export const SEEDED_ACCOUNTS = [
  {
    email: 'patient@example.test',
    description:
      'a patient with a complete profile, but no visits, health history, pharmacy, insurance or payment card',
  },
  {
    email: 'family@example.test',
    description:
      'a guarantor with two dependents, an insurance policy, a payment card, one scheduled and 25 past visits',
  },
  {
    email: 'provider@example.test',
    description: 'a provider who is on call, owns the practice and may run its reports',
  },
  { email: 'colleague@example.test', description: 'a second provider, who can be booked but is not on call' },
  { email: 'scheduler@example.test', description: "a scheduler, who keeps the providers' appointments" },
  { email: 'advocate@example.test', description: 'a patient advocate' },
  { email: 'admin@example.test', description: 'an administrator' },
  { email: 'spanish@example.test', description: 'a patient who reads Spanish' },
  { email: 'russian@example.test', description: 'a patient who reads Russian' },
] as const;

export type SeededEmail = (typeof SEEDED_ACCOUNTS)[number]['email'];
