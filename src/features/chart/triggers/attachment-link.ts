/*
 * Builds a download address whose signature is made from its expiration time with the vault's
 * secret key.
 */
import { dayjs } from '#/core/dates/dayjs';
import { convertBase64ToURLSafe, encodeBase64 } from '#/core/utils/base64';
import { signText } from '#/core/utils/digest';
import { toQueryString } from '#/core/utils/url';

export interface AttachmentLinkInput {
  access_key: string;
  blob_id: string;
  vault_id: string;
  vault_secret_key: string;
}

const DAYS_VALID = 365;

/** A signed link under which the vault hands out an attachment without a sign-in. */
export function getAttachmentLink(vaultEndpoint: string, input: AttachmentLinkInput): string {
  const { access_key, blob_id, vault_id, vault_secret_key } = input;
  // Cutting to the start of the local day gives all links of one day the same expiration: 10
  // January 2025, 23:59, becomes midnight of 10 January 2026.
  const expiration = dayjs().add(DAYS_VALID, 'day').startOf('day').toISOString();
  const signature = convertBase64ToURLSafe(signText(expiration, vault_secret_key));
  const request = encodeBase64(JSON.stringify({ blob_id, vault_id }));
  return `${vaultEndpoint}/download/${toQueryString({ access_key, request, signature, expiration })}`;
}
