import type { Feedback } from '#/component/feedback';
import { formatBirthDate } from '#/core/domain/age';
import type { UserRecord } from '#/core/records/user';
import { langTerm } from '#/locales/terms';
import type { Item } from '#/store/follow-change';

export type Asker = Pick<Feedback, 'getCurrentLocale' | 'showConfirmModal'>;
type Person = Pick<UserRecord, 'first_name' | 'last_name' | 'dob'>;

const describe = ({ first_name, last_name, dob }: Person) =>
  `${first_name?.trim()} ${last_name?.trim()} (${formatBirthDate(dob)})`;

/** For the notice about somebody who has no record yet. A name that is corrected mostly keeps its first letter. */
export const asNewPerson = (person: Person): Item => ({
  id: `${person.first_name?.trim().charAt(0).toLowerCase()} ${formatBirthDate(person.dob)}`,
  name: describe(person),
});

/**
 * Whether a form still holds the person of its last try, of whom there may be a record by now. A corrected name and a
 * twin look the same, so whoever typed them is asked. Without an answer it fails, with the question as its text.
 */
export async function isSamePerson(asker: Asker, former: Person, latest: Person): Promise<boolean> {
  const people = { former: describe(former), latest: describe(latest) };
  if (people.former.toLowerCase() === people.latest.toLowerCase()) return true;
  const message = langTerm(asker.getCurrentLocale(), 'is_same_person', people);
  return new Promise((resolve, reject) => {
    asker.showConfirmModal({
      message,
      onClose: ({ result = -1 }) => (result < 0 ? reject(new Error(message)) : resolve(result === 1)),
    });
  });
}
