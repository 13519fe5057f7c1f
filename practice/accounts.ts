export const DEMO_HANDLE = 'demo';

/** The one password of all seeded accounts. They exist only in memory, on the loopback interface. */
export const PRACTICE_PASSWORD = process.env.PRACTICE_PASSWORD || 'Practice-2468!';

export const SEEDED_ACCOUNTS = [
  { email: 'patient@example.test', description: 'a patient with a complete profile and no visits' },
  { email: 'family@example.test', description: 'a guarantor with two dependents, one scheduled and 25 past visits' },
  { email: 'provider@example.test', description: 'a provider who is on call and owns the practice' },
  { email: 'advocate@example.test', description: 'a patient advocate' },
  { email: 'admin@example.test', description: 'an administrator' },
  { email: 'spanish@example.test', description: 'a patient who reads Spanish' },
  { email: 'russian@example.test', description: 'a patient who reads Russian' },
] as const;

export type SeededEmail = (typeof SEEDED_ACCOUNTS)[number]['email'];
