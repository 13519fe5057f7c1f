import type { AddressRecord } from '#/core/records/address';
import type { ChannelRecord } from '#/core/records/channel';
import type { HealthRecordUpdate } from '#/core/records/health-record';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { PracticeRecord } from '#/core/records/practice';
import type { TraitableRecord } from '#/core/records/traitable';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import type { VisitTypeMembershipRecord, VisitTypeRecord } from '#/core/records/visit-type';
import { isRecord, noe } from '#/core/utils/records';

/** The lists that translators hand to the store, under the names of its collections. */
export interface Collections {
  addresses: AddressRecord[];
  channels: ChannelRecord[];
  pharmacies: PharmacyRecord[];
  phi: HealthRecordUpdate[];
  practices: PracticeRecord[];
  preferences: TraitableRecord[];
  users: UserRecord[];
  verbiages: TraitableRecord[];
  visits: VisitRecord[];
  visit_attendees: VisitAttendeeRecord[];
  visit_types: VisitTypeRecord[];
  visit_type_memberships: VisitTypeMembershipRecord[];
}

/** A payload that has the named collections for certain, and maybe others. */
export type Payload<Name extends keyof Collections = never> = Partial<Collections> & Pick<Collections, Name>;

/** What the server says of a list beside its entries. */
export interface ListMeta {
  total?: number;
  total_in_set?: number;
}

/** Refuses an empty answer, which would read as "there are none", and what is no record at all. */
export function assertTranslatable<Answer>(answer: Answer): asserts answer is NonNullable<Answer> {
  if (!isRecord(answer) || noe(answer)) throw new Error('Can not translate invalid data');
}
