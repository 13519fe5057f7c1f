/*
 * Shapes flattened version-3 answers into one result per kind of request. Each mutator flattens
 * the document and most then copy the general totals to names of their own and look up the record
 * the answer is about. The user and practice mutators also rebuild the preferences and verbiages
 * from the flattened records.
 */
import { isPatientUser } from '#/core/domain/roles';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import type { VisitTypeMembershipRecord, VisitTypeRecord } from '#/core/records/visit-type';
import { isFilled } from '#/core/utils/records';
import { findByID, gatherFrom } from './entries';
import { duplicateTraitableFilter } from './merge';
import type { Collections, ListMeta, Payload } from './payload';
import { type FlatDocument, mutateFastJSONResponse, type ResourceDocument } from './resource-document';

export interface UsersResult {
  data: Payload<'users'>;
  meta: ListMeta & { total_users?: number };
  /** The user whom the answer is about, when it is about one. */
  current_user?: UserRecord;
}

export interface PracticesResult {
  data: Payload<'practices'>;
  meta: ListMeta & { total_practices?: number };
  practice?: PracticeRecord;
}

export interface VisitTypesResult {
  data: Payload<'visit_types'>;
  meta: ListMeta & { total_visit_types?: number };
  visit_type?: VisitTypeRecord;
}

export interface MembershipsResult {
  data: Payload<'visit_type_memberships'>;
  meta: ListMeta & { total_visit_type_memberships?: number; total_visit_type_memberships_in_set?: number };
  visit_type_membership?: VisitTypeMembershipRecord;
}

function flatten(document: ResourceDocument): FlatDocument {
  // An answer without data still gives a result, so that its meta is not lost.
  return mutateFastJSONResponse(document) ?? { data: {}, meta: document.meta ?? {} };
}

function primaryID({ data }: ResourceDocument): ID | undefined {
  // The id is read from the attributes because the flattened records are copies of those. A list
  // has no primary record, whatever its length.
  return Array.isArray(data) ? undefined : data?.attributes?.id;
}

/**
 * Relationships are already embedded in the owners by now, so this finds entries sent as
 * attributes and as included resources alike. Of repeats the first stays.
 */
function traitablesOf(owners: (UserRecord | PracticeRecord)[]): Pick<Collections, 'preferences' | 'verbiages'> {
  return {
    preferences: duplicateTraitableFilter(gatherFrom(owners, (owner) => owner.preferences)),
    verbiages: duplicateTraitableFilter(gatherFrom(owners, (owner) => owner.verbiages)),
  };
}

function toStoredUser({ pharmacy, ...user }: UserRecord): UserRecord {
  // For a patient this is false, and spreading false adds no fields. A provider with
  // available_last_confirmed_at '2030-01-01' and no schedulability gets is_available true and
  // is_scheduling_available false.
  const availability = !isPatientUser(user) && {
    is_available: isFilled(user.available_last_confirmed_at),
    is_scheduling_available: user.schedulability != null,
  };
  return { ...user, pharmacy_id: pharmacy?.id ?? null, ...availability };
}

export function mutateUserResponse(document: ResourceDocument): UsersResult {
  const { data, meta } = flatten(document);
  // The users as sent are kept beside the stored ones, because toStoredUser removes the pharmacy
  // that is collected below.
  const sent = data.users ?? [];
  const users = sent.map(toStoredUser);
  // Only a user with a vault yields a health record, filed under the id of the document and not of
  // the user.
  const phi = sent
    .filter((user) => user.vault_vault_id)
    .map((user) => ({
      id: user.vault_health_doc_id,
      vaultID: user.vault_vault_id,
      vaultAccessToken: user.vault_access_token,
    }));

  // The flattened data is spread first so that the lists built here replace its raw ones. The
  // current user is looked up among the stored users and so has the same shape.
  return {
    data: {
      ...data,
      ...traitablesOf(sent),
      users,
      phi,
      pharmacies: gatherFrom(sent, (user) => user.pharmacy),
      channels: gatherFrom(sent, (user) => user.notification_channels),
    },
    meta: { ...meta, total_users: meta.total },
    current_user: findByID(users, primaryID(document)),
  };
}

export function mutatePracticeResponse(document: ResourceDocument): PracticesResult {
  const { data, meta } = flatten(document);
  // The flattener creates a collection only when it has a record for it, hence the default.
  const { practices = [] } = data;
  return {
    data: { ...data, ...traitablesOf(practices), practices },
    meta: { ...meta, total_practices: meta.total },
    practice: findByID(practices, primaryID(document)),
  };
}

export function mutateVisitTypesResponse(document: ResourceDocument): VisitTypesResult {
  const { data, meta } = flatten(document);
  // The empty list stands before the spread, so it remains only if nothing was filed under that
  // name.
  return {
    data: { visit_types: [], ...data },
    meta: { ...meta, total_visit_types: meta.total },
    visit_type: findByID(data.visit_types, primaryID(document)),
  };
}

export function mutateVisitTypeMembershipsResponse(document: ResourceDocument): MembershipsResult {
  const { data, meta } = flatten(document);
  return {
    data: { visit_type_memberships: [], ...data },
    meta: { ...meta, total_visit_type_memberships: meta.total, total_visit_type_memberships_in_set: meta.total_in_set },
    visit_type_membership: findByID(data.visit_type_memberships, primaryID(document)),
  };
}

export function mutateVisitAttendeeMemberships(document: ResourceDocument): FlatDocument {
  // There is no default list and no renamed total here: an answer without data gives an empty data
  // object.
  return flatten(document);
}
