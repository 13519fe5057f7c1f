/*
 * Adds patients to a practice by a plain add, a check-in or a full creation, each turning the
 * birthday into the server's form first. The creation takes two requests: the patient without the
 * address, then the address under the new patient's id, both joined into one user answer. Check-in
 * and creation also recognise a refusal that speaks of a duplicate.
 */
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { get } from '#/core/utils/records';
import { type APIError, getBody } from '../api-error';
import { route } from '../route';
import { path } from '../route-url';
import { gather } from '../translators/entries';
import { translateGetUserResponse, type UserAnswer, type UserPayload } from '../translators/users';
import { updateUserAddress } from './address-routes';
import { type IDs, toServerBirthday } from './arguments';
import { INVALID_USER_ANSWER } from './user-routes';

interface PatientAnswer extends UserAnswer {
  patient?: UserRecord;
}

interface Duplicate {
  /** The practice knows this person already; nobody was created. */
  duplicate?: boolean;
  /**
   * Set together with `duplicate`: true if the refusal called the match a probable one.
   */
  probable?: boolean;
}

/**
 * Works on a copy, leaving the caller's record alone. A birthday that cannot be read throws; an
 * absent one is passed on.
 */
function withServerBirthday(patient: object): object {
  return { ...patient, dob: toServerBirthday(get(patient, 'dob')) };
}

function readDuplicate(error: APIError, call: unknown): Duplicate | undefined {
  // Once the patient exists, a refusal of the address is no duplicate person.
  if (error.route !== call) return undefined;
  const reason = get(getBody(error), 'errors.0');
  // A reason that is not text is searched as JSON. "Probable duplicate" sets both flags to true,
  // while "Duplicate patient" leaves `probable` false.
  const text = typeof reason === 'string' ? reason : JSON.stringify(reason ?? '');
  return /duplicate/i.test(text) ? { duplicate: true, probable: /probable\s+duplicate/i.test(text) } : undefined;
}

/** The patient whom a failed `advocateCreatePatient` has created all the same, so that only the address is missing. */
export function getCreatedPatient(error: unknown): UserRecord | undefined {
  // Reads the property that the address step of the creation puts on its error.
  return get<UserRecord>(error, 'createdPatient');
}

/** Patients whom staff add. */
export const patientRoutes = {
  addPatient: route<
    IDs<'practiceID' | 'providerID'> & { patient: object; skipWelcomeEmail?: boolean },
    { user?: { patient_lite?: UserRecord } }
  >({
    required: ['patient', 'practiceID', 'providerID'],
    method: 'POST',
    url: ({ practiceID }) => path`/practices/${practiceID}/new_patient`,
    data: ({ patient, practiceID, providerID, skipWelcomeEmail }) => ({
      ...patient,
      dob: toServerBirthday(get(patient, 'dob')),
      practice_id: practiceID,
      provider_id: providerID,
      skip_welcome_email: Boolean(skipWelcomeEmail),
    }),
  }),

  advocateCheckInPatient: route<IDs<'practiceID'> & { patient: object }, PatientAnswer & Duplicate>({
    required: ['patient', 'practiceID'],
    method: 'POST',
    url: ({ practiceID }) => path`/practices/${practiceID}/patients`,
    // The patient's fields lie at the top level here, and the `practiceID` argument overrides a
    // `practice_id` among them.
    data: ({ patient, practiceID }) => ({ ...withServerBirthday(patient), practice_id: practiceID }),
    beforeError: readDuplicate,
  }),

  advocateCreatePatient: route<{ patient: object }, PatientAnswer, Partial<UserPayload> & Duplicate>({
    required: [
      'patient.practice_id',
      'patient.first_name',
      'patient.last_name',
      'patient.email',
      'patient.password',
      'patient.address',
    ],
    method: 'POST',
    url: ({ patient }) => path`/practices/${get<ID>(patient, 'practice_id')}/patients`,
    // The address is held back because it needs the id that this request produces.
    data: ({ patient }) => ({ patient: { ...withServerBirthday(patient), address: undefined } }),
    mutator: async (answer, call) => {
      // Without a patient there is no id to store the address under, so the call ends before the
      // second request.
      if (!answer.patient) return call.throwError(answer, INVALID_USER_ANSWER);
      const { patient } = answer;
      // No `addressID` is passed, so this creates the address with a POST. By now the patient
      // exists, and a failure has to carry the record along, or the caller could not tell that
      // only the address is left to send.
      const { address } = await call
        .call(updateUserAddress, { userID: patient.id, address: get<object>(call.args.patient, 'address') })
        .catch((error: Error) => {
          // As loggers and error reports copy what is enumerable, this is not.
          throw Object.defineProperty(error, 'createdPatient', { value: patient });
        });
      // Presents the patient as the current user, linked to the new address by `address_id`, so
      // that the usual user translation applies.
      return translateGetUserResponse({
        ...answer,
        current_user: { ...answer.patient, address_id: address?.id },
        addresses: gather(answer.addresses, address),
      });
    },
    beforeError: readDuplicate,
  }),
};
