import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { bytesToBase64 } from './base64';

function hexDigest(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)));
}

/** A short one-way digest of letters and digits. It begins with a letter, so nothing takes it for a number. */
export function hashString(text: string | null | undefined): string {
  return `h${hexDigest(text ?? '').slice(0, 19)}`;
}

/** A secret short enough to read aloud, always the same for one device. */
export function generateShortSecret(deviceID: string): string {
  return hexDigest(`device-secret:${deviceID}`).slice(0, 8);
}

/** The HMAC-SHA256 of a text, in standard base64. */
export function signText(text: string, secretKey: string): string {
  return bytesToBase64(hmac(sha256, utf8ToBytes(secretKey), utf8ToBytes(text)));
}

/** The form in which a content policy names the one script that may run. */
export function toPolicyHash(script: string): string {
  return `'sha256-${bytesToBase64(sha256(utf8ToBytes(script)))}'`;
}
