import type { API } from '#/api/api';
import { getCreatedPatient } from '#/api/routes/patient-routes';
import { settings } from '#/core/config/settings';
import { formatBirthDate } from '#/core/domain/age';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { DataStore } from '#/store/data-store';
import type { OpenWrite } from '#/store/models/open-writes';
import { write } from '#/store/write';
import { type Asker, isSamePerson } from './same-person';

/** How the subjects begin: each patient is one. */
export const NEW_PATIENT = 'new patient';

/** More than one practice has of the same name. */
const NAMESAKES = 100;

interface Writer extends Asker {
  getStore(): DataStore;
  getAPI(): API;
}

interface PatientDetails {
  first_name: string;
  last_name: string;
  dob: UserRecord['dob'];
  /** A dependent's is the guarantor's. */
  email: string;
  practice_id?: ID | null;
  address?: object | null;
}

interface Filed {
  patient: UserRecord;
  /** As far as the record holds them. */
  details: Partial<PatientDetails>;
}

/** What is known of one patient. */
interface Attempt {
  subject: string;
  tries: PatientDetails[];
  /** Those of the same description whom the practice had before. */
  former: readonly UserRecord[];
  filed?: Filed;
}

const normalize = (text: string | null | undefined) => text?.trim().toLowerCase() ?? '';

/** One that stands in for an address tells nothing of the person. */
const isRealEmail = (email: string | null | undefined) => !normalize(email).endsWith(`@${settings.noEmailDomain}`);

const describe = ({ first_name, last_name, dob, email }: Partial<UserRecord>) => [
  normalize(first_name),
  normalize(last_name),
  formatBirthDate(dob),
  isRealEmail(email) ? normalize(email) : '',
];

function isDescribedBy(patient: UserRecord, details: PatientDetails): boolean {
  const emails = [patient.email, patient.creator?.email ?? patient.email];
  return emails.some((email) => describe({ ...patient, email }).join() === describe(details).join());
}

/** Those that are open. */
const attempts = new WeakMap<OpenWrite['settled'], Attempt>();

const getOpenWrite = ({ getStore }: Writer, subject: string) =>
  getStore().selectors.getOpenWrite(getStore().getState(), subject);

/**
 * The patient whom one form enters, from the first press to the last correction: however often it is sent, the practice
 * gets one record of them.
 */
export class PatientFiling {
  private attempt: Attempt | undefined;

  /** `create` sends the details, and gives nothing where the practice knows the person already. */
  async file(
    writer: Writer,
    details: PatientDetails,
    create: () => Promise<UserRecord | undefined>,
  ): Promise<UserRecord | undefined> {
    const attempt = await this.resume(writer, details);
    this.attempt = attempt;
    attempt.tries.push(details);
    const outcome = write<Filed | undefined>(writer, {
      subject: attempt.subject,
      send: async (found) => {
        const earlier = found ?? attempt.filed;
        attempt.filed = earlier
          ? await this.correct(writer, earlier, details)
          : await this.create(attempt, details, create);
        return attempt.filed;
      },
      find: async () => attempt.filed ?? (await this.find(writer, attempt)),
      isHalfDone: () => Boolean(attempt.filed),
    });
    const open = getOpenWrite(writer, attempt.subject);
    if (open) attempts.set(open.settled, attempt);
    return (await outcome)?.patient;
  }

  /** Goes on with what this form has begun, or another one that was left before all was done. */
  private async resume(writer: Writer, details: PatientDetails): Promise<Attempt> {
    const { attempt } = this;
    const latest = attempt?.tries.at(-1);
    const isOpen = attempt && (attempt.filed || getOpenWrite(writer, attempt.subject));
    if (isOpen && latest && (await isSamePerson(writer, latest, details))) return attempt;

    const subject = [NEW_PATIENT, ...describe(details)].join(' ');
    const left = getOpenWrite(writer, subject);
    const resumed = left && attempts.get(left.settled);
    return resumed ?? { subject, tries: [], former: await this.search(writer, details) };
  }

  private async create(attempt: Attempt, details: PatientDetails, create: () => Promise<UserRecord | undefined>) {
    try {
      const patient = await create();
      return patient && { patient, details };
    } catch (error) {
      const patient = getCreatedPatient(error);
      if (patient) attempt.filed = { patient, details: { ...details, address: undefined } };
      throw error;
    }
  }

  private async correct({ getAPI }: Writer, { patient, details }: Filed, wanted: PatientDetails): Promise<Filed> {
    const { ombrixAPI } = getAPI();
    const { address, ...person } = wanted;
    const isSame = (part: object | null | undefined, saved: object | null | undefined) =>
      JSON.stringify(part) === JSON.stringify(saved);
    if (!isSame(person, { ...details, address: undefined })) {
      const userData = { ...wanted, address_id: patient.address_id };
      const { users } = await ombrixAPI.updateUser({ user: patient, userData });
      return { patient: { ...patient, ...users.find(({ id }) => isSameID(id, patient.id)) }, details: wanted };
    }
    if (address && !isSame(address, details.address))
      await ombrixAPI.updateUserAddress({ userID: patient.id, addressID: patient.address_id, address });
    return { patient, details: wanted };
  }

  private async find(writer: Writer, { tries, former }: Attempt): Promise<Filed | undefined> {
    for (const details of tries) {
      const patient = (await this.search(writer, details)).find(
        ({ id }) => !former.some((known) => isSameID(known.id, id)),
      );
      if (patient) return { patient, details: { ...details, address: undefined } };
    }
    return undefined;
  }

  private async search({ getAPI }: Writer, details: PatientDetails): Promise<UserRecord[]> {
    const { data } = await getAPI().ombrixAPI.searchUsers({
      userType: 'patients',
      practiceID: details.practice_id,
      status: 'all',
      search: `${details.first_name} ${details.last_name}`,
      limit: NAMESAKES,
    });
    return (data.users ?? []).filter((patient) => isDescribedBy(patient, details));
  }
}
