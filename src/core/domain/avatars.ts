import { DEFAULT_THUMB } from '#/core/first-pictures';
import type { UserRecord } from '#/core/records/user';

export type AvatarSize = 'large' | 'medium' | 'thumb' | 'tiny';

type MaybeUser = Partial<UserRecord> | null | undefined;

/** What the server names for a user without a picture. */
const SERVER_PLACEHOLDER = 'static/apps/img/empty-portrait.png';

/** The address of the user's picture, else the default picture. Without `useDefault`, only a picture of their own. */
export function getUserAvatar(size: AvatarSize, user: MaybeUser, useDefault = true): string | undefined {
  const url = user?.[`${size}_url`];
  if (useDefault) return url || DEFAULT_THUMB;
  return url && !url.endsWith(SERVER_PLACEHOLDER) ? url : undefined;
}

export const getMediumAvatar = (user: MaybeUser, useDefault?: boolean) => getUserAvatar('medium', user, useDefault);
export const getThumbAvatar = (user: MaybeUser, useDefault?: boolean) => getUserAvatar('thumb', user, useDefault);
export const getTinyAvatar = (user: MaybeUser, useDefault?: boolean) => getUserAvatar('tiny', user, useDefault);

/** The address of the user's own thumbnail, when there is one. */
export function doesUserHaveAvatar(user: MaybeUser): string | undefined {
  return getThumbAvatar(user, false);
}
