import type { Feedback } from '#/component/feedback';
import { formatBirthDate } from '#/core/domain/age';
import type { UserRecord } from '#/core/records/user';
import { langTerm } from '#/locales/terms';

export type Asker = Pick<Feedback, 'getCurrentLocale' | 'showConfirmModal'>;
type Person = Pick<UserRecord, 'first_name' | 'last_name' | 'dob'>;

const describe = ({ first_name, last_name, dob }: Person) => `${first_name} ${last_name} (${formatBirthDate(dob)})`;

const isAlike = (one: Person, other: Person) =>
  one.first_name?.trim().toLowerCase() === other.first_name?.trim().toLowerCase() &&
  formatBirthDate(one.dob) === formatBirthDate(other.dob);

/**
 * Whether a form still holds the person of its last try, of whom there may be a record by now. A corrected name and a
 * twin look the same, so whoever typed them is asked. Without an answer it fails, with the question as its text.
 */
export async function isSamePerson(asker: Asker, former: Person, latest: Person): Promise<boolean> {
  if (isAlike(former, latest)) return true;
  const people = { former: describe(former), latest: describe(latest) };
  const message = langTerm(asker.getCurrentLocale(), 'is_same_person', people);
  return new Promise((resolve, reject) => {
    asker.showConfirmModal({
      message,
      onClose: ({ result = -1 }) => (result < 0 ? reject(new Error(message)) : resolve(result === 1)),
    });
  });
}
