/*
 * Flattens an answer with nested practices into separate store lists. The practices and their
 * children are first listed in one row, then translated with the top practice as the source of
 * inherited fields, and combined by id. Preferences and verbiages are read from the translated
 * practices, since only those carry the right owner_id.
 */
import type { AddressRecord } from '#/core/records/address';
import type { PracticeRecord } from '#/core/records/practice';
import type { TraitableRecord } from '#/core/records/traitable';
import type { UserRecord } from '#/core/records/user';
import { combineByID, findByID, gather, gatherFrom, type OneOrMany } from './entries';
import { assertTranslatable, type Collections } from './payload';

export interface PracticesAnswer {
  practice?: PracticeRecord | null;
  practices?: OneOrMany<PracticeRecord>;
  addresses?: OneOrMany<AddressRecord>;
  members?: OneOrMany<UserRecord>;
}

export interface PracticesPayload
  extends Pick<Collections, 'addresses' | 'users' | 'practices' | 'preferences' | 'verbiages'> {
  practice?: PracticeRecord;
}

function childrenOf(practice: PracticeRecord): PracticeRecord[] {
  // A child may be a full record or a bare id; a bare id gives no practice to list.
  return gather(practice.child_practices).filter((child) => typeof child === 'object');
}

function addressesOf(practice: PracticeRecord): AddressRecord[] {
  return gather(practice.addresses, practice.address);
}

function listPractices({ practice, practices }: PracticesAnswer): PracticeRecord[] {
  // Children of the entries in practices are unfolded only when the answer has no single practice.
  if (practice) return gather(practice, childrenOf(practice), practices);
  return gather(practices).flatMap((parent) => [parent, ...childrenOf(parent)]);
}

/** A practice inherits the top practice's fields, but neither its children nor its addresses. */
function translatePractice(practice: PracticeRecord, top?: PracticeRecord | null): PracticeRecord {
  // The four names are taken out because the spread may have filled them from the top practice.
  // What belongs to the practice itself is put back below.
  const { address, addresses, address_id, child_practices, ...fields } = { ...top, ...practice };
  // The first listed address wins over address_id: addresses [{ id: 9 }] with address_id 4 gives
  // 9.
  const addressID = gather(practice.addresses)[0]?.id ?? practice.address_id;
  const childIDs = gather(practice.child_practices).map((child) => (typeof child === 'object' ? child.id : child));
  // The top practice is passed as its own top, and without this check its preferences would be
  // listed twice.
  const parent = practice === top ? undefined : top;
  // Its own entries come last, so that they replace the inherited ones in the store.
  const owned = (...lists: OneOrMany<TraitableRecord>[]) =>
    gather(...lists).map((entry) => ({ ...entry, owner_id: practice.id }));

  return {
    ...fields,
    address_ids: gatherFrom(addressesOf(practice), ({ id }) => id),
    ...(addressID !== undefined && { address_id: addressID }),
    preferences: owned(parent?.preferences, practice.preferences),
    verbiages: owned(parent?.verbiages, practice.verbiages),
    ...(childIDs.length > 0 && { child_practices: childIDs }),
  };
}

export function translateGetPracticesResponse(answer: PracticesAnswer | null | undefined): PracticesPayload {
  assertTranslatable(answer);
  // Kept untranslated as well, because translation strips the addresses that are collected below.
  const listed = listPractices(answer);
  const practices = combineByID(listed.map((practice) => translatePractice(practice, answer.practice)));
  // Members give only their preferences and verbiages here; the users of the payload come from
  // members_meta.
  const owners = [...practices, ...gather(answer.members)];

  return {
    addresses: combineByID(answer.addresses, listed.flatMap(addressesOf)),
    users: gatherFrom(practices, (practice) => practice.members_meta).map((user) => ({ ...user, role: 'physician' })),
    practice: findByID(practices, answer.practice?.id),
    practices,
    preferences: gatherFrom(owners, (owner) => owner.preferences),
    verbiages: gatherFrom(owners, (owner) => owner.verbiages),
  };
}
