/*
 * Registers patients on behalf of a practice's staff, and holds the rule for changing their
 * details later. Both routes take the same path: `registrationIn` checks the sender and finds the
 * form, then `registerPatient` checks the fields, refuses duplicates and creates either a
 * dependent or an account with its own address. The routes differ only in how they wrap the
 * answer.
 */
import dayjs from 'dayjs';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Platform } from '../area';
import type { Practice } from '../data/practice';
import { fullName, type User } from '../data/user';
import { isStaffOf, signedInUser } from '../http/authentication';
import { Input, inputOf } from '../http/input';
import { forbidden, invalid } from '../http/refusal';
import { createUser } from './create-user';
import { readUnusedEmail } from './credentials';
import { createDependent } from './dependents';
import { readPersonalDetails } from './personal-details';
import { presentPatient } from './present-user';

/**
 * In years. On their 18th birthday somebody is no longer a minor, because `findGuarantor` compares
 * the start of the day of birth with this moment 18 years ago.
 */
const ADULT_AGE = 18;

interface Registration {
  practice: Practice;
  form: Input;
}

/**
 * Refuses whoever isn't staff of the practice in the path. The presence of `patient` decides where
 * the fields are read from, not the route, so both routes take both shapes.
 */
function registrationIn(platform: Platform, request: FastifyRequest): Registration {
  const user = signedInUser(platform, request);
  const input = inputOf(request);
  const practice = platform.data.practices.require(input.text('practiceID'));
  if (!isStaffOf(user, practice.id)) throw forbidden();
  return { practice, form: input.has('patient') ? input.record('patient') : input };
}

/** The same name and birthday count as the same person. */
function refuseDuplicate({ data }: Platform, practice: Practice, details: Partial<User>): void {
  // Missing names compare as empty texts, and case doesn't count: "ROSA Quinn" and "Rosa QUINN"
  // both become "rosa quinn".
  const nameOf = ({ first_name = '', last_name = '' }: Partial<User>) => `${first_name} ${last_name}`.toLowerCase();
  const isKnown = data
    .membersOf(practice)
    .some((member) => member.role === 'patient' && member.dob === details.dob && nameOf(member) === nameOf(details));
  if (isKnown) throw invalid('Probable duplicate: the practice has a patient of that name and birthday.');
}

/** With a guarantor's address, a child is filed as the guarantor's dependent. */
function findGuarantor({ data }: Platform, { practice, form }: Registration, dob: string | null | undefined) {
  // Relies on the birthday having been required before: dayjs takes `undefined` for now, which
  // would make anybody a minor.
  const isMinor = dayjs(dob).isAfter(dayjs().subtract(ADULT_AGE, 'year'));
  const account = isMinor ? data.accountByEmail(form.text('email')) : undefined;
  // An account of staff or of another practice is no guarantor. The child then needs an unused
  // address like everybody else.
  return account?.role === 'patient' && account.practice_ids.includes(practice.id) ? account : undefined;
}

/** Opens no session: whoever registers a patient stays who they are. */
function registerPatient(platform: Platform, registration: Registration): User {
  const { practice, form } = registration;
  for (const name of ['first_name', 'last_name', 'dob', 'email']) form.requiredText(name);
  const details = { ...readPersonalDetails(form), is_entered_by_staff: true };
  refuseDuplicate(platform, practice, details);

  const guarantor = findGuarantor(platform, registration, details.dob);
  if (guarantor) return createDependent(platform, guarantor, details);
  // The address is checked only on this branch, because a dependent comes with the guarantor's
  // address, which is already in use.
  return createUser(platform, {
    ...details,
    email: readUnusedEmail(platform, form),
    password: form.text('password') || null,
    primary_practice_id: practice.id,
  });
}

/**
 * Doesn't decide who may correct whom; that is up to the caller. A dependent, who has a
 * `creator_user_id`, keeps the stored address whatever the form says. The form is read completely
 * before `Object.assign` runs, so a refused form leaves the patient unchanged.
 */
export function correctPatient(platform: Platform, patient: User, form: Input): void {
  const email = patient.creator_user_id === null ? readUnusedEmail(platform, form, patient) : patient.email;
  Object.assign(patient, readPersonalDetails(form), { email });
}

/** Patients whom the practice's staff enter. */
export function addStaffRegistrationRoutes(server: FastifyInstance, platform: Platform): void {
  server.post('/api/v2/practices/:practiceID/new_patient', (request) => {
    const patient = registerPatient(platform, registrationIn(platform, request));
    return { user: { patient_lite: presentPatient(platform, patient) } };
  });

  server.post('/api/v2/practices/:practiceID/patients', (request) => {
    const patient = registerPatient(platform, registrationIn(platform, request));
    return { patient: presentPatient(platform, patient) };
  });
}

/** What a search for people goes through. Patients are also found by their birthday. */
export function searchableTexts(user: User): string[] {
  // Only patients get birthday texts: 1990-02-01 gives "1990-02-01", "02/01/1990" and "2/1/1990".
  const dob = user.role === 'patient' && user.dob ? dayjs(user.dob) : undefined;
  const birthdays = dob ? ['YYYY-MM-DD', 'MM/DD/YYYY', 'M/D/YYYY'].map((format) => dob.format(format)) : [];
  return [fullName(user), user.email, ...birthdays];
}
