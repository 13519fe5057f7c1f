import { localOrigin } from './local-origin-address';

export const TEST_DOMAIN = /^https:\/\/[a-z0-9.-]+\.test(?=[/?#]|$)/i;

export const isLocalURL = (url: string): boolean => TEST_DOMAIN.test(url);

/** Where an address is really reached: those under the reserved domain `.test` lie on the local practice platform. */
export function toReachableURL(url: string): string {
  return localOrigin ? url.replace(TEST_DOMAIN, localOrigin) : url;
}
