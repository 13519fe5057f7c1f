import { encodeComponent } from './url';

/** The text's UTF-8 bytes, one character for each, as `btoa` wants them. */
function toByteText(text: string): string {
  return encodeComponent(text).replace(/%(..)/g, (_escape, hex: string) =>
    String.fromCharCode(Number.parseInt(hex, 16)),
  );
}

export function bytesToBase64(bytes: Uint8Array): string {
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

/** The standard base64 of the text's UTF-8 bytes. */
export function encodeBase64(text: string): string {
  return btoa(toByteText(text));
}

/** The text of base64 in either alphabet. Bytes that are not UTF-8 are read as Latin-1; malformed base64 throws. */
export function decodeBase64(base64: string): string {
  const bytes = atob(base64.replace(/\s/g, '').replace(/-/g, '+').replace(/_/g, '/'));
  try {
    return decodeURIComponent(bytes.replace(/[%\x80-\xff]/g, (byte) => `%${byte.charCodeAt(0).toString(16)}`));
  } catch {
    return bytes;
  }
}

export function convertBase64ToURLSafe(base64: string): string {
  return base64.replace(/\+/g, '-').replace(/\//g, '_');
}
