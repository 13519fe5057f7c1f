/*
 * Reads and updates the user, along with the visit history, location override, target practice and
 * timezone. Answers that carry a user come in two shapes: the version 3 routes receive a resource
 * document and use mutateUserResponse, while the others receive a user answer and use
 * translateGetUserResponse. Updating an account holder can take two requests, the second saving
 * the address, whose answer is merged into the first before translation. Sign-in also relies on
 * getUser, called with nothing but a token header.
 */
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { get, isRecord, type PlainRecord } from '#/core/utils/records';
import { type NoArguments, route } from '../route';
import { path, type RouteURL } from '../route-url';
import { gather } from '../translators/entries';
import type { ResourceDocument } from '../translators/resource-document';
import { mutateUserResponse, type UsersResult } from '../translators/resource-mutators';
import { translateGetUserResponse, type UserAnswer, type UserPayload } from '../translators/users';
import { updateUserAddress } from './address-routes';
import { type IDs, type Identified, type Maybe, type Texts, toServerBirthday } from './arguments';

export const INVALID_USER_ANSWER = 'Error while updating user: Server returned an invalid response';

interface UserQuery extends Partial<IDs<'userID' | 'dependentID'> & Texts<'invitationToken'>> {
  forceProfileCompleteness?: boolean;
}

interface UserUpdate {
  user: Maybe<Pick<UserRecord, 'id' | 'is_dependent' | 'creator_user_id'>>;
  /** The changed fields under the user record's names, with `address` as the address field gives it. */
  userData: object;
}

/**
 * An invitation token wins over the IDs and travels in the data, not in the path. A `userID`
 * without a `dependentID` has no effect: { userID: 5 } still reads /current_user, while adding
 * dependentID 8 gives /current_user/5/dependents/8.
 */
function userURL({ invitationToken, userID, dependentID }: UserQuery): RouteURL {
  if (invitationToken) return path`/current_user/user_from_invite`;
  return dependentID ? path`/current_user/${userID}/dependents/${dependentID}` : path`/current_user`;
}

/**
 * Returns undefined unless `address` is a record, which is how updateUser knows that there is no
 * address to save. The ID and coordinates come after the spread, so they replace any the address
 * holds itself, even with undefined. A location of { lat: 40.5, lng: -73.9 } under
 * `details.geometry` becomes latitude 40.5 and longitude -73.9.
 */
function addressToSave(userData: object): (PlainRecord & { id?: ID }) | undefined {
  const address = get(userData, 'address');
  if (!isRecord(address)) return undefined;
  return {
    ...address,
    id: get<ID>(userData, 'address_id'),
    latitude: get(address, 'details.geometry.location.lat'),
    longitude: get(address, 'details.geometry.location.lng'),
  };
}

export const getUser = route<UserQuery, ResourceDocument, UsersResult>({
  // Both IDs are needed only when userURL will build the dependent's path; the other two paths use
  // neither.
  required: ({ invitationToken, dependentID }) => (!invitationToken && dependentID ? ['userID', 'dependentID'] : []),
  version: 3,
  url: userURL,
  data: ({ invitationToken, forceProfileCompleteness }) => ({
    members_lite: true,
    ...(invitationToken && { token: invitationToken }),
    ...(forceProfileCompleteness && { force_check_profile_completeness: true }),
  }),
  mutator: mutateUserResponse,
});

export const userRoutes = {
  getUser,

  updateUser: route<UserUpdate, UserAnswer, UserPayload>({
    required: ['user', 'userData'],
    method: 'PATCH',
    // A dependent is addressed through the account that created it. The same `is_dependent` flag
    // picks the body's key below and the address handling in the mutator, so the three must change
    // together.
    url: ({ user }) =>
      user?.is_dependent
        ? path`/current_user/${user.creator_user_id}/dependents/${user.id}`
        : path`/current_user/${user?.id}`,
    data: ({ user, userData }) => ({
      members_lite: true,
      [user?.is_dependent ? 'dependent' : 'current_user']: { ...userData, dob: toServerBirthday(get(userData, 'dob')) },
      address: addressToSave(userData),
    }),
    // The answer is checked before anything else, so that one naming no user doesn't lead on to
    // the address request. That request waits for this answer, and the caller gets its result only
    // once both are done.
    mutator: async (answer, call) => {
      if (!answer.current_user && !answer.dependent) call.throwError(answer, INVALID_USER_ANSWER);
      const { user, userData } = call.args;
      const address = addressToSave(userData);
      // A dependent's address has travelled with the request; an account holder's needs one of its own.
      if (user?.is_dependent || !address) return translateGetUserResponse(answer);

      const saved = await call.call(updateUserAddress, { userID: user?.id, addressID: address.id, address });
      // The user must point at the address just saved, so `address_id` comes from the second
      // answer, as does `has_mfa_data`, which is false when that answer has no `mfa_data`. A
      // missing `current_user` stays missing rather than turning into a record with only these two
      // fields.
      return translateGetUserResponse({
        ...answer,
        current_user: answer.current_user && {
          ...answer.current_user,
          address_id: saved.address?.id,
          has_mfa_data: Boolean(saved.mfa_data),
        },
        // The answer may hold the address as it was before; of two, the translator lets `address` prevail.
        addresses: gather(answer.addresses, answer.address),
        address: saved.address,
      });
    },
  }),

  getUserVisitHistory: route<IDs<'userID'>, { visit_ids?: ID[] }, ID[]>({
    required: ['userID'],
    url: ({ userID }) => path`/patients/${userID}/visit_history`,
    // Without `visit_ids` in the answer the result is undefined, not an empty list.
    mutator: (answer) => answer.visit_ids,
  }),

  userSetLocationOverride: route<IDs<'userID'> & { data: object }, { practice_members_ids?: ID[] }>({
    required: ['userID', 'data'],
    method: 'POST',
    url: ({ userID }) => path`/current_user/${userID}/set_location_override.json`,
    data: ({ data }) => ({ ...data, members_lite: true }),
  }),

  setTargetPracticeID: route<IDs<'userID' | 'targetPracticeID'>, { current_user?: UserAnswer }, UserPayload>({
    required: ['userID', 'targetPracticeID'],
    method: 'PUT',
    url: ({ userID }) => path`/current_user/${userID}/set_target_practice`,
    data: ({ targetPracticeID }) => ({ current_user: { target_practice_id: targetPracticeID } }),
    // The server wraps a whole user answer in `current_user` here.
    mutator: (answer) => translateGetUserResponse(answer.current_user ?? { current_user: null }),
  }),

  updateUserTimezone: route<{ user: Identified; dontAskAgain: boolean } & Texts<'newTimezoneName'>>({
    required: ['user', 'newTimezoneName', 'dontAskAgain'],
    method: 'PUT',
    url: ({ user }) => path`/users/${user?.id}`,
    // One key is sent, never both: 'America/Denver' goes out as `timezone_override` when
    // dontAskAgain is true, otherwise as `timezone`.
    data: ({ newTimezoneName, dontAskAgain }) => ({
      [dontAskAgain ? 'timezone_override' : 'timezone']: newTimezoneName,
    }),
  }),

  forceProfileCompleteness: route<NoArguments, UserAnswer, UserPayload>({
    url: '/current_user/',
    // Sends the same flag as getUser's option of this name, but gets a user answer instead of a
    // resource document, hence the other translator.
    data: () => ({ force_check_profile_completeness: true, members_lite: true }),
    mutator: translateGetUserResponse,
  }),

  welcomeUser: route<IDs<'userID'>, ResourceDocument, UsersResult>({
    required: ['userID'],
    method: 'PUT',
    version: 3,
    url: '/current_user/welcome',
    data: ({ userID }) => ({ user_id: userID }),
    mutator: mutateUserResponse,
  }),
};
