import { isProviderUser } from '#/core/domain/roles';
import type { AddressRecord } from '#/core/records/address';
import type { HealthRecordUpdate } from '#/core/records/health-record';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { extendWith } from '#/core/utils/records';
import { combineByID, gather, gatherFrom, type OneOrMany } from './entries';
import { assertTranslatable, type ListMeta, type Payload } from './payload';
import { collectPharmacies, type PharmaciesAnswer } from './pharmacies';

export interface VisitsAnswer extends PharmaciesAnswer {
  visits?: OneOrMany<VisitRecord>;
  visit?: VisitRecord | null;
  users?: OneOrMany<UserRecord>;
  addresses?: OneOrMany<AddressRecord>;
  meta?: ListMeta;
}

export interface VisitsPayload extends Payload<'addresses' | 'users' | 'phi' | 'pharmacies' | 'visits'> {
  meta?: ListMeta;
}

export interface VisitPayload extends VisitsPayload {
  visit?: VisitRecord;
}

const SCHEDULE_GROUPS = ['scheduled', 'scheduling', 'impending', 'unsubmitted', 'unscheduled'] as const;

export type ScheduledVisitsAnswer = Pick<VisitsAnswer, 'users' | 'meta'> & {
  [Group in (typeof SCHEDULE_GROUPS)[number]]?: OneOrMany<VisitRecord & { aasm_state?: string }>;
};

export interface ScheduledVisitsPayload extends Payload<'users' | 'visits'> {
  meta?: ListMeta;
}

type VaultOwner = Pick<
  VisitRecord,
  'attachments' | 'vault_vault_id' | 'vault_id' | 'vault_health_doc_id' | 'health_doc_id'
>;

function listUsers(answer: Pick<VisitsAnswer, 'users'>): UserRecord[] {
  const users = gather(answer.users);
  return combineByID(
    gatherFrom(users, (user) => user.dependents),
    users,
  );
}

/** A visit's users are sketches: their gaps must not wipe what the store knows, and providers come from elsewhere. */
function toStoredUsers(users: UserRecord[]): UserRecord[] {
  return users
    .filter((user) => !isProviderUser(user))
    .map(({ dependents, address, practices, ...user }) =>
      extendWith({ filter: (_key, value) => value != null }, { id: user.id }, user, { address_id: address?.id }),
    );
}

function healthRecordsOf(owner: VaultOwner): HealthRecordUpdate[] {
  const vaultID = owner.vault_vault_id ?? owner.vault_id;
  const files = gather(owner.attachments).map((file) => ({ fileName: file.filename, id: file.blob_id, vaultID }));
  return [...files, { id: owner.vault_health_doc_id ?? owner.health_doc_id, vaultID }].filter(({ id }) => id);
}

export function translateGetVisitsResponse(answer: VisitsAnswer | null | undefined): VisitsPayload {
  assertTranslatable(answer);
  const users = listUsers(answer);
  const visits = gather(answer.visits ?? answer.visit);

  return {
    addresses: combineByID(
      gatherFrom(users, (user) => user.address),
      answer.addresses,
    ),
    users: toStoredUsers(users),
    phi: combineByID([...users, ...visits].flatMap(healthRecordsOf)),
    pharmacies: collectPharmacies(users, answer),
    visits,
    meta: answer.meta,
  };
}

export function translateGetVisitResponse(answer: VisitsAnswer | null | undefined): VisitPayload {
  const payload = translateGetVisitsResponse(answer);
  return { ...payload, visit: payload.visits[0] };
}

export function translateScheduledVisitsResponse(
  answer: ScheduledVisitsAnswer | null | undefined,
): ScheduledVisitsPayload {
  assertTranslatable(answer);
  const visits = gatherFrom(SCHEDULE_GROUPS, (group) => answer[group]).map(({ aasm_state, ...visit }) =>
    // A list of chosen fields may come without states, and must not wipe the stored ones.
    aasm_state ? { ...visit, state: aasm_state } : visit,
  );
  return { meta: answer.meta, visits, users: toStoredUsers(listUsers(answer)) };
}
