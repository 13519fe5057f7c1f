/*
 * Uploads and removes a user's picture. Both routes take their address from `avatarURL`, which
 * puts a dependent's picture beneath the user who created them.
 */
import { isDependentUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { FileUpload } from '../request-body';
import { route } from '../route';
import { path, type RouteURL } from '../route-url';
import type { Maybe } from './arguments';
import { DEFAULT_FILE_TYPE, lastSegmentOf, type PickedFile } from './picked-files';

type Owner = Maybe<Pick<UserRecord, 'id' | 'role' | 'roles' | 'is_dependent' | 'creator_user_id'>>;

/**
 * Dependent 9 created by user 4 gives /current_user/4/dependents/9/avatar, while user 9 on their
 * own gives /current_user/9/avatar.
 */
function avatarURL(user: Owner, isDependent: Maybe<boolean>): RouteURL {
  return isDependent
    ? path`/current_user/${user?.creator_user_id}/dependents/${user?.id}/avatar`
    : path`/current_user/${user?.id}/avatar`;
}

export const avatarRoutes = {
  uploadUserAvatar: route<{ user: Owner; data: PickedFile }>({
    required: ['user', 'data.uri'],
    method: 'POST',
    url: ({ user }) => avatarURL(user, isDependentUser(user)),
    // An empty type or file name counts as missing, because `||` skips empty strings; the name is
    // then taken from the end of the URI.
    data: ({ data: { uri, type, fileName } }) =>
      new FileUpload({
        file: { uri: uri ?? '', type: type || DEFAULT_FILE_TYPE, name: fileName || lastSegmentOf(uri) },
      }),
  }),

  removeUserAvatar: route<{ user: Owner }>({
    required: ['user'],
    method: 'DELETE',
    url: ({ user }) => avatarURL(user, user?.is_dependent),
  }),
};
