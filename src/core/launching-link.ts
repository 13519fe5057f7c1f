import { incomingLinks } from '#/phone/links/incoming-links';
import { secureStorage } from '#/phone/storage/secure-storage';
import { STORED_KEYS } from './stored-keys';

/** Call before the app restarts itself: a phone then tells it of its last link again. */
export async function noteFollowedLink(): Promise<void> {
  const link = await incomingLinks.getInitialLink();
  // It may carry a token.
  if (link) await secureStorage.setItem(STORED_KEYS.followedLink, link);
}

/** The link that the app was opened with, unless it was followed before a restart. */
export async function readLaunchingLink(): Promise<string | null> {
  const [link, followed] = await Promise.all([
    incomingLinks.getInitialLink(),
    secureStorage.getItem(STORED_KEYS.followedLink).catch(() => null),
  ]);
  return link === followed ? null : link;
}

/** Call once no further restart is to come: the same link may be opened again. */
export async function forgetFollowedLink(): Promise<void> {
  await secureStorage.removeItem(STORED_KEYS.followedLink).catch(() => {});
}
