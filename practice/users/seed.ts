/*
 * Fills a platform with people to try the app with: accounts in several roles, a family with two
 * dependents, 25 further patients and a physician at the neighbouring practice. Everyone goes
 * through the enrollment helpers, which supply a complete profile, so an entry states just what
 * differs from it. Other code finds the main accounts again by their e-mail address, which works
 * only once the seeding has run.
 */
import { TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import type { SeededEmail } from '../accounts';
import type { Platform } from '../area';
import type { User } from '../data/user';
import { demoPractice, neighbourPractice } from '../practices/seed';
import { enrollDependent, enrollPerson } from './enroll-person';

const { first_name, last_name, gender, specialty } = TEST_PROVIDER;

/**
 * The const assertion keeps the role a literal type instead of a plain string.
 */
const DOCTOR = { role: 'physician', prefix: 'Dr.' } as const;

/**
 * The Record type demands an entry for each seeded address. The order counts, too: enrollPerson
 * makes the first provider the owner of a practice that has none, so the provider stands before
 * the colleague. The colleague's null confirmation time overrides the one that physicians get by
 * default.
 */
const PEOPLE: Record<SeededEmail, Partial<User>> = {
  'patient@example.test': { first_name: 'Nora', last_name: 'Bennett' },
  'family@example.test': { first_name: 'Grace', last_name: 'Holloway', dob: '1984-11-02' },
  'provider@example.test': {
    ...DOCTOR,
    first_name,
    last_name,
    gender,
    specialty,
    dob: '1978-02-11',
  },
  'colleague@example.test': {
    ...DOCTOR,
    first_name: 'Priya',
    last_name: 'Nair',
    specialty: 'Family Medicine',
    dob: '1983-09-06',
    available_last_confirmed_at: null,
  },
  'scheduler@example.test': { role: 'scheduler', first_name: 'Tomas', last_name: 'Berg' },
  'advocate@example.test': { role: 'advocate', first_name: 'Imani', last_name: 'Clarke' },
  'admin@example.test': { role: 'admin', first_name: 'Ruth', last_name: 'Adler' },
  'spanish@example.test': { first_name: 'Lucía', last_name: 'Serrano', preferences: { locale: 'es_MX' } },
  'russian@example.test': { first_name: 'Ирина', last_name: 'Соколова', preferences: { locale: 'ru_RU' } },
};

/** Further patients, to page through. Those without a birthday have yet to complete their profile. */
const MORE_PATIENTS: [first_name: string, last_name: string, gender: string, dob: string | null][] = [
  ['Adam', 'Whitlock', 'male', '1959-03-14'],
  ['Amara', 'Diallo', 'female', '1991-08-02'],
  ['Anton', 'Kessler', 'male', '1974-12-19'],
  ['Beatriz', 'Moreno', 'female', '1986-05-27'],
  ['Calvin', 'Frost', 'male', null],
  ['Chloe', 'Barrett', 'female', '2001-10-08'],
  ['Daniel', 'Ferreira', 'male', '1969-01-30'],
  ['Edith', 'Sorensen', 'female', '1947-06-11'],
  ['Elias', 'Novak', 'male', '1995-02-23'],
  ['Fatima', 'Rahman', 'female', '1982-09-17'],
  ['George', 'Pemberton', 'male', '1951-11-05'],
  ['Hana', 'Ito', 'female', '1998-04-12'],
  ['Isaac', 'Thornton', 'male', null],
  ['Joanna', 'Wells', 'female', '1977-07-21'],
  ['Kofi', 'Mensah', 'male', '1989-03-03'],
  ['Leah', 'Goldberg', 'female', '1964-10-26'],
  ['Marcus', 'Bell', 'male', '1993-12-01'],
  ['Mei', 'Chang', 'female', '1980-02-15'],
  ['Omar', 'Haddad', 'male', '1972-08-29'],
  ['Paula', 'Lindqvist', 'female', '1956-05-09'],
  ['Quentin', 'Moss', 'male', '2003-01-18'],
  ['Rosa', 'Delgado', 'female', '1985-11-24'],
  ['Samuel', 'Okafor', 'male', '1966-06-07'],
  ['Tessa', 'Greenwood', 'female', null],
  ['Victor', 'Ramsey', 'male', '1978-09-13'],
];

function seedMorePatients(platform: Platform): void {
  const practice = demoPractice(platform);
  for (const [first_name, last_name, gender, dob] of MORE_PATIENTS) {
    // The address is made from the name, so two patients of the same name would share one.
    const email = `${first_name}.${last_name}@example.test`;
    // A null birthday has to be passed on, as it replaces the default one of the completed
    // profile. The last spread adds a null confirmation time for these patients and nothing for
    // the others.
    enrollPerson(platform, practice, {
      email,
      first_name,
      last_name,
      gender,
      dob,
      ...(!dob && { profile_valid_at: null }),
    });
  }
}

/** Patients who have been with the demo practice before, with their dependents. */
export function formerPatients(platform: Platform): User[] {
  const accounts = (['family@example.test', 'spanish@example.test', 'russian@example.test'] as const).map((email) =>
    seededUser(platform, email),
  );
  // Each account is followed directly by its dependents. After the seeding alone that makes five
  // people: the family's three and the two others.
  return accounts.flatMap((account) => [account, ...platform.data.dependentsOf(account)]);
}

export function seededUser({ data }: Platform, email: SeededEmail): User {
  // An unknown address passes undefined to require, so the failure shows here and not later in the
  // caller.
  return data.users.require(data.accountByEmail(email)?.id);
}

export function seedPeople(platform: Platform): void {
  const practice = demoPractice(platform);
  // Entries come in the order in which PEOPLE lists them.
  for (const [email, fields] of Object.entries(PEOPLE)) enrollPerson(platform, practice, { ...fields, email });

  // The guarantor must be enrolled before the dependents, who take over the last name, address and
  // practices.
  const guarantor = seededUser(platform, 'family@example.test');
  enrollDependent(platform, guarantor, { first_name: 'Oliver', gender: 'male', dob: '2014-05-19' });
  // Without a gender of its own, this entry gets the default, female.
  enrollDependent(platform, guarantor, { first_name: 'Maya', dob: '2018-09-04' });

  seedMorePatients(platform);

  enrollPerson(platform, neighbourPractice(platform), {
    email: 'dermatologist@example.test',
    ...DOCTOR,
    first_name: 'Helen',
    last_name: 'Marsh',
    specialty: 'Dermatology',
    dob: '1975-06-30',
  });
}
