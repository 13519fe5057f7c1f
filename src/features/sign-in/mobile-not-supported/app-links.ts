import { settings } from '#/core/config/settings';
import type { PracticeRecord } from '#/core/records/practice';
import { toQueryString } from '#/core/utils/url';
import { toSystemAddress } from '#/core/verbiage/addresses';
import { platform } from '#/phone/device/platform';

/** Anything more than a scheme, or one of the web's, would carry the session token to a server. */
const APP_SCHEME = /^(?!https?$)[a-z][a-z\d+.-]*$/i;

const appOf = (practice: PracticeRecord | undefined) =>
  practice?.available_apps?.[platform.isAndroid() ? 'Android' : 'iOS'];

/** The store's page of the practice's own app, else of the product. */
export function getStoreLink(practice: PracticeRecord | undefined): string {
  const ownLink = toSystemAddress(appOf(practice)?.buy_url ?? '');
  return ownLink ?? ((platform.isAndroid() ? settings.androidStoreURL : settings.iosStoreURL) || settings.websiteURL);
}

/** Opens the installed app, signed in if there is a token. */
export function getOpenAppLink(practice: PracticeRecord | undefined, token: string | null | undefined): string {
  const ownScheme = appOf(practice)?.protocol ?? '';
  const scheme = APP_SCHEME.test(ownScheme) && toSystemAddress(`${ownScheme}:`) ? ownScheme : settings.urlScheme;
  return `${scheme}://${token ? `auth${toQueryString({ secureAuthenticationToken: token })}` : ''}`;
}
