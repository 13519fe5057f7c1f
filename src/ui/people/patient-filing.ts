import type { API } from '#/api/api';
import { getCreatedPatient } from '#/api/routes/patient-routes';
import { formatBirthDate } from '#/core/domain/age';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { DataStore } from '#/store/data-store';
import { write } from '#/store/write';

/** How the subjects begin: each patient is one. */
export const NEW_PATIENT = 'new patient';

/** More than one practice has of the same name. */
const NAMESAKES = 100;

interface Writer {
  getStore(): DataStore;
  getAPI(): API;
}

export interface PatientDetails {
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

const describe = ({ first_name, last_name, dob, email }: PatientDetails) =>
  [NEW_PATIENT, first_name, last_name, formatBirthDate(dob), email].join(' ');

const normalize = (text: string | null | undefined) => text?.trim().toLowerCase() ?? '';

function isDescribedBy(patient: UserRecord, details: PatientDetails): boolean {
  return (
    normalize(patient.first_name) === normalize(details.first_name) &&
    normalize(patient.last_name) === normalize(details.last_name) &&
    formatBirthDate(patient.dob) === formatBirthDate(details.dob) &&
    [patient.email, patient.creator?.email].map(normalize).includes(normalize(details.email))
  );
}

/**
 * The patient whom one form enters, from the first press to the last correction: however often it is sent, the practice
 * gets one record of them.
 */
export class PatientFiling {
  private subject = NEW_PATIENT;
  private tries: PatientDetails[] = [];
  /** Those of the same description whom the practice had before. */
  private former: readonly UserRecord[] = [];
  private filed: Filed | undefined;

  /** `create` sends the details, and gives nothing where the practice knows the person already. */
  async file(
    writer: Writer,
    details: PatientDetails,
    create: () => Promise<UserRecord | undefined>,
  ): Promise<UserRecord | undefined> {
    const { selectors, getState } = writer.getStore();
    const isOpen = (subject: string) => Boolean(selectors.getOpenWrite(getState(), subject));
    if (!this.filed && !isOpen(this.subject)) {
      this.subject = describe(details);
      this.tries = [];
      // Another form may have tried it, and was left before anybody knew.
      this.former = isOpen(this.subject) ? [] : await this.search(writer, details);
    }
    this.tries.push(details);
    const filed = await write<Filed | undefined>(writer, {
      subject: this.subject,
      send: async (found) => {
        const earlier = found ?? this.filed;
        this.filed = earlier ? await this.correct(writer, earlier, details) : await this.create(details, create);
        return this.filed;
      },
      find: async () => this.filed ?? (await this.find(writer)),
    });
    return filed?.patient;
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
