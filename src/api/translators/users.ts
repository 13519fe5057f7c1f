import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import type { AddressRecord } from '#/core/records/address';
import type { PracticeRecord } from '#/core/records/practice';
import type { TraitableRecord } from '#/core/records/traitable';
import type { UserRecord } from '#/core/records/user';
import { combineByID, gather, gatherFrom, type OneOrMany } from './entries';
import { mergeTranslatedResponses } from './merge';
import { assertTranslatable, type Collections } from './payload';
import { collectPharmacies, type PharmaciesAnswer } from './pharmacies';
import { translateGetPracticesResponse } from './practices';

export interface UserAnswer extends PharmaciesAnswer {
  current_user?: (UserRecord & { dependent?: UserRecord | null }) | null;
  user?: UserRecord | null;
  dependent?: UserRecord | null;
  dependents?: OneOrMany<UserRecord>;
  patients?: OneOrMany<UserRecord>;
  members?: OneOrMany<UserRecord>;
  practice_members?: OneOrMany<UserRecord>;
  address?: AddressRecord | null;
  addresses?: OneOrMany<AddressRecord>;
  practices?: OneOrMany<PracticeRecord>;
  preferences?: OneOrMany<TraitableRecord>;
  verbiages?: OneOrMany<TraitableRecord>;
}

type UserCollection =
  'practices' | 'addresses' | 'pharmacies' | 'users' | 'preferences' | 'verbiages' | 'phi' | 'channels';

export interface UserPayload extends Pick<Collections, UserCollection> {
  currentUser?: UserRecord;
}

/** A birthday is a day, not an instant: the time and zone that follow it would move it for some devices. */
function withBirthday(user: UserRecord): UserRecord {
  if (!user.dob || typeof user.dob !== 'string') return user;
  return { ...user, dob: dayjs(user.dob.slice(0, 10), 'YYYY-MM-DD') };
}

function listProviders(answer: UserAnswer, currentUser?: UserRecord | null): UserRecord[] {
  const physicians = gather(answer.practice_members, answer.members).filter(({ role }) => role === 'physician');
  return combineByID(physicians).map((provider) =>
    isSameID(provider.id, currentUser?.id) ? { ...provider, ...currentUser } : provider,
  );
}

export function translateGetUserResponse(answer: UserAnswer | null | undefined): UserPayload {
  assertTranslatable(answer);
  const { current_user: signedIn, user, dependent, dependents, patients } = answer;
  const currentUser = signedIn ?? user;
  const people = gather<UserRecord>(
    signedIn,
    user,
    dependent,
    dependents,
    signedIn?.dependent,
    signedIn?.dependents,
    patients,
  );
  const practices = combineByID(
    gatherFrom(people, (person) => person.practices),
    answer.practices,
    currentUser?.accessible_practices,
  );
  const owners = [...practices, ...people];
  const documents = people.map((person) => ({ id: person.vault_health_doc_id, vaultID: person.vault_vault_id }));

  const payload = {
    currentUser: signedIn ?? undefined,
    addresses: combineByID(answer.addresses, answer.address),
    pharmacies: collectPharmacies(people, answer),
    users: combineByID(people, listProviders(answer, currentUser)).map(withBirthday),
    preferences: [...gatherFrom(owners, (owner) => owner.preferences), ...gather(answer.preferences)],
    verbiages: [...gatherFrom(owners, (owner) => owner.verbiages), ...gather(answer.verbiages)],
    phi: combineByID(documents.filter(({ id }) => id)),
    channels: combineByID(gatherFrom(people, (person) => person.notification_channels)),
  };
  return mergeTranslatedResponses(payload, translateGetPracticesResponse({ practices }));
}
