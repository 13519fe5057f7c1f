/*
 * Searches for users in four ways: patients or providers of a practice, patients without a
 * practice filter, members of a practice, and people who can be scheduled. The two version 3
 * searches turn a resource document into users through mutateUserResponse, and the member search
 * translates a plain user answer. The scheduling list goes through neither translator;
 * toSchedulableUser adjusts its records one by one.
 */
import { dayjs } from '#/core/dates/dayjs';
import type { UserRecord } from '#/core/records/user';
import { route } from '../route';
import { path } from '../route-url';
import { gather } from '../translators/entries';
import type { ResourceDocument } from '../translators/resource-document';
import { mutateUserResponse, type UsersResult } from '../translators/resource-mutators';
import { translateGetUserResponse, type UserAnswer, type UserPayload } from '../translators/users';
import type { IDs, Maybe, Texts } from './arguments';

type PatientSearch = Partial<Texts<'search' | 'status' | 'activity'>>;

interface UserSearch extends PatientSearch, IDs<'practiceID'> {
  userType: 'patients' | 'providers';
  offset?: number;
  limit?: number;
  fields?: Maybe<readonly string[]>;
  orderBy?: Maybe<string | object>;
}

export interface SchedulableUser extends UserRecord {
  guarantor_email?: Maybe<string>;
}

/**
 * A dependent's email is replaced by the guarantor's. A birthday that is not a string or can't be
 * parsed stays as it came; the validity check is needed because toISOString throws on an invalid
 * date.
 */
function toSchedulableUser(user: SchedulableUser): SchedulableUser {
  // Cutting to ten characters drops any time and offset, so they can't move the birthday to
  // another day. The date is read as local midnight: five hours behind UTC, '1990-01-17' becomes
  // '1990-01-17T05:00:00.000Z'.
  const midnight = typeof user.dob === 'string' ? dayjs(user.dob.slice(0, 10), 'YYYY-MM-DD') : undefined;
  return {
    ...user,
    ...(midnight?.isValid() && { dob: midnight.toISOString() }),
    ...(user.is_dependent && { email: user.guarantor_email }),
  };
}

export const userSearchRoutes = {
  searchUsers: route<UserSearch, ResourceDocument, UsersResult>({
    required: ['practiceID', 'userType'],
    method: 'PUT',
    version: 3,
    url: ({ userType }) => path`/${userType}/search`,
    // `fields` is left out when null or undefined, but an empty list is still sent.
    data: ({ search, status, activity, practiceID, offset, limit, fields, orderBy }) => ({
      search,
      status,
      activity,
      practice_id: practiceID,
      offset,
      limit,
      ...(fields && { fields: { patient: fields } }),
      order_by: orderBy,
    }),
    mutator: mutateUserResponse,
  }),

  searchPatients: route<PatientSearch, ResourceDocument, UsersResult>({
    method: 'PUT',
    version: 3,
    url: '/patients/search',
    data: ({ search, status, activity }) => ({ search, status, activity }),
    mutator: mutateUserResponse,
  }),

  searchMembers: route<IDs<'practiceID'> & { limit: number; searchTerm?: Maybe<string> }, UserAnswer, UserPayload>({
    required: ['practiceID', 'limit'],
    method: 'PUT',
    url: ({ practiceID }) => path`/practices/${practiceID}/members/search`,
    // An empty search term is turned into undefined instead of being sent as an empty string.
    data: ({ searchTerm, limit }) => ({ search_term: searchTerm || undefined, limit }),
    mutator: translateGetUserResponse,
  }),

  getScheduableUsers: route<Partial<Texts<'search'>>, { scheduling?: SchedulableUser[] }, SchedulableUser[]>({
    url: '/scheduling/patients',
    data: ({ search }) => ({ search }),
    // Gives undefined, not an empty list, when the answer has no `scheduling`.
    mutator: ({ scheduling }) => scheduling && gather(scheduling).map(toSchedulableUser),
  }),
};
