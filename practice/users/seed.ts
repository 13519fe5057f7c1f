import { TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import type { SeededEmail } from '../accounts';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { demoPractice, neighbourPractice } from '../practices/seed';
import { enrollDependent, enrollPerson } from './enroll-person';

const { first_name, last_name, gender, specialty } = TEST_PROVIDER;

const PEOPLE: Record<SeededEmail, Partial<User>> = {
  'patient@example.test': { first_name: 'Nora', last_name: 'Bennett' },
  'family@example.test': { first_name: 'Grace', last_name: 'Holloway', dob: '1984-11-02' },
  'provider@example.test': {
    role: 'physician',
    prefix: 'Dr.',
    first_name,
    last_name,
    gender,
    specialty,
    dob: '1978-02-11',
  },
  'advocate@example.test': { role: 'advocate', first_name: 'Imani', last_name: 'Clarke' },
  'admin@example.test': { role: 'admin', first_name: 'Ruth', last_name: 'Adler' },
  'spanish@example.test': { first_name: 'Lucía', last_name: 'Serrano', preferences: { locale: 'es_MX' } },
  'russian@example.test': { first_name: 'Ирина', last_name: 'Соколова', preferences: { locale: 'ru_RU' } },
};

export function seededUser({ data }: Platform, email: SeededEmail): User {
  return data.users.require(data.accountByEmail(email)?.id);
}

export function seedPeople(platform: Platform): void {
  const practice = demoPractice(platform);
  for (const [email, fields] of Object.entries(PEOPLE)) enrollPerson(platform, practice, { ...fields, email });

  const guarantor = seededUser(platform, 'family@example.test');
  enrollDependent(platform, guarantor, { first_name: 'Oliver', gender: 'male', dob: '2014-05-19' });
  enrollDependent(platform, guarantor, { first_name: 'Maya', dob: '2018-09-04' });

  enrollPerson(platform, neighbourPractice(platform), {
    email: 'dermatologist@example.test',
    role: 'physician',
    prefix: 'Dr.',
    first_name: 'Helen',
    last_name: 'Marsh',
    specialty: 'Dermatology',
    dob: '1975-06-30',
  });
}
