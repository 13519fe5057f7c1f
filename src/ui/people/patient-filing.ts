import type { API } from '#/api/api';
import { getCreatedPatient } from '#/api/routes/patient-routes';
import { formatBirthDate } from '#/core/domain/age';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { DataStore } from '#/store/data-store';
import type { OpenWrite } from '#/store/models/open-writes';
import { write } from '#/store/write';

/** How the subjects begin: each patient is one. */
export const NEW_PATIENT = 'new patient';

/** More than one practice has of the same name. */
const NAMESAKES = 100;

interface Writer {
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

const normalize = (text: string | null | undefined) => text?.trim().toLowerCase() ?? '';

const describe = ({ first_name, last_name, dob, email }: Partial<UserRecord>) => [
  normalize(first_name),
  normalize(last_name),
  formatBirthDate(dob),
  normalize(email),
];

/** A correction leaves at least half of the description as it was. */
function isSomebodyElse(details: PatientDetails, former: PatientDetails): boolean {
  const before = describe(former);
  return describe(details).filter((part, index) => part === before[index]).length < before.length / 2;
}

function isDescribedBy(patient: UserRecord, details: PatientDetails): boolean {
  const emails = [patient.email, patient.creator?.email];
  return emails.some((email) => describe({ ...patient, email }).join() === describe(details).join());
}

/** Those of the same description whom the practice had before a write, for the next form that goes on with it. */
const formerOf = new WeakMap<OpenWrite['settled'], readonly UserRecord[]>();

/**
 * The patient whom one form enters, from the first press to the last correction: however often it is sent, the practice
 * gets one record of them.
 */
export class PatientFiling {
  private subject = NEW_PATIENT;
  private tries: PatientDetails[] = [];
  private former: readonly UserRecord[] = [];
  private filed: Filed | undefined;

  /** `create` sends the details, and gives nothing where the practice knows the person already. */
  async file(
    writer: Writer,
    details: PatientDetails,
    create: () => Promise<UserRecord | undefined>,
  ): Promise<UserRecord | undefined> {
    const { selectors, getState } = writer.getStore();
    const getOpenWrite = () => selectors.getOpenWrite(getState(), this.subject);
    const latest = this.tries.at(-1);
    if (latest && isSomebodyElse(details, latest)) {
      // Typed over a patient who was never finished.
      this.subject = NEW_PATIENT;
      this.filed = undefined;
    }
    if (!this.filed && !getOpenWrite()) {
      this.subject = [NEW_PATIENT, ...describe(details)].join(' ');
      this.tries = [];
      // Another form may have tried it, and was left before anybody knew.
      const left = getOpenWrite();
      this.former = (left && formerOf.get(left.settled)) ?? (await this.search(writer, details));
    }
    this.tries.push(details);
    const outcome = write<Filed | undefined>(writer, {
      subject: this.subject,
      send: async (found) => {
        const earlier = found ?? this.filed;
        this.filed = earlier ? await this.correct(writer, earlier, details) : await this.create(details, create);
        return this.filed;
      },
      find: async () => this.filed ?? (await this.find(writer)),
    });
    const open = getOpenWrite();
    if (open) formerOf.set(open.settled, this.former);
    return (await outcome)?.patient;
  }

  private async create(details: PatientDetails, create: () => Promise<UserRecord | undefined>) {
    try {
      const patient = await create();
      return patient && { patient, details };
    } catch (error) {
      const patient = getCreatedPatient(error);
      if (patient) this.filed = { patient, details: { ...details, address: undefined } };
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

  private async find(writer: Writer): Promise<Filed | undefined> {
    for (const details of this.tries) {
      const patient = (await this.search(writer, details)).find(
        ({ id }) => !this.former.some((former) => isSameID(former.id, id)),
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
