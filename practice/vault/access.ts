import { areaState, type Platform } from '../area';
import { randomVaultToken } from '../data/tokens';
import type { User } from '../data/user';
import { MINUTE } from '../data/zoned-dates';
import { isKeptFromRecords, mayAccess } from '../http/authentication';

export function mayReadRecords(user: User, owner: User): boolean {
  return user.id === owner.id || (!isKeptFromRecords(user) && mayAccess(user, owner));
}

/** The app may still write with it what was typed just before, also after a sign-out. */
const HOLDS_AFTER_RENEWAL = 60 * MINUTE;

const formerTokens = areaState(() => new Map<string, { user: User; until: number }>());

/** Gives the user a new token for the vault. */
export function renewVaultToken(platform: Platform, user: User): void {
  formerTokens(platform).set(user.vault_access_token, { user, until: Date.now() + HOLDS_AFTER_RENEWAL });
  user.vault_access_token = randomVaultToken();
}

/** For an account with its dependents, whose tokens its holder knows. */
export function renewVaultTokens(platform: Platform, account: User): void {
  for (const person of [account, ...platform.data.dependentsOf(account)]) renewVaultToken(platform, person);
}

export function userByVaultToken(platform: Platform, token: string): User | undefined {
  const former = formerTokens(platform).get(token);
  if (former && former.until > Date.now()) return former.user;
  return token ? platform.data.users.find((user) => user.vault_access_token === token) : undefined;
}
