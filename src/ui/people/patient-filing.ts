import type { API } from '#/api/api';
import { getCreatedPatient } from '#/api/routes/patient-routes';
import { settings } from '#/core/config/settings';
import { formatBirthDate } from '#/core/domain/age';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { DataStore } from '#/store/data-store';
import { type Tries, write } from '#/store/write';
import { type Asker, asNewPerson, isSamePerson } from './same-person';

/** What a filing changes: whoever offers one asks `selectors.isBeingWritten`. */
export const NEW_PATIENT = 'new patient';

/** More than one practice has of the same name. */
const NAMESAKES = 100;

interface Writer extends Asker {
  getStore(): DataStore;
  getAPI(): API;
  popToast(key: string): void;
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

const toFiled = (patient: UserRecord, details: PatientDetails): Filed => ({
  patient,
  details: { ...details, address: undefined },
});

/**
 * The patient whom one form enters, from the first press to the last correction: however often it is sent, the practice
 * gets one record of them.
 */
export class PatientFiling {
  /** `create` sends the details, and gives nothing where the practice knows the person already. */
  async file(
    writer: Writer,
    details: PatientDetails,
    create: () => Promise<UserRecord | undefined>,
  ): Promise<UserRecord | undefined> {
    const filed = await write<Filed | undefined, PatientDetails>(writer, {
      subject: NEW_PATIENT,
      item: {
        ...asNewPerson(details),
        isSame: (earlier, isSameForm) =>
          isSameForm ? isSamePerson(writer, earlier, details) : describe(earlier).join() === describe(details).join(),
      },
      form: this,
      wish: details,
      // Whoever is of the same description.
      former: await this.search(writer, details),
      send: async (found) => {
        if (found) return this.correct(writer, found, details);
        const patient = await create();
        return patient ? { patient, details } : this.finish(writer, details);
      },
      find: (tries) => this.find(writer, tries),
      findLeft: (error) => {
        const patient = getCreatedPatient(error);
        return patient && toFiled(patient, details);
      },
    });
    return filed?.patient;
  }

  /** The practice knows the person already: perhaps by a try after which the app was ended before the address was sent. */
  private async finish(writer: Writer, details: PatientDetails): Promise<Filed | undefined> {
    const patient = details.address && (await this.search(writer, details)).find(({ address_id }) => !address_id);
    return patient ? this.correct(writer, toFiled(patient, details), details) : undefined;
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

  private async find(writer: Writer, { wishes, isNew }: Tries<PatientDetails>): Promise<Filed | undefined> {
    for (const details of wishes) {
      const patient = (await this.search(writer, details)).find(isNew);
      if (patient) return toFiled(patient, details);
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
