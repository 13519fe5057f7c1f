import { get, isRecord, type PlainRecord } from '#/core/utils/records';
import { encodeComponent } from '#/core/utils/url';

export const UNREADABLE_DOCUMENT_TEXT =
  'This health record could not be read, so your changes were not saved over it. Please contact technical support.';

/** For which each language has its own words. */
export const UNREADABLE_CODE = 'unreadable-health-record';
export const TOO_LARGE_CODE = 'health-record-too-large';

/** Its value tells how texts are written: 1 as URI components, 0 or none in the older percent form. */
const MARKER = '__ox';

const mapTexts = (convert: (text: string) => string) => (_key: string, value: unknown) =>
  typeof value === 'string' ? convert(value) : value;

function decodeLegacyText(text: string): string {
  return text.replace(/%(u[\dA-Fa-f]{4}|[\dA-Fa-f]{2})/g, (_escape, code: string) =>
    String.fromCharCode(Number.parseInt(code.replace('u', ''), 16)),
  );
}

function decodeBytes(base64: string): string {
  const digits = base64.replace(/[\s=]/g, '').replaceAll('-', '+').replaceAll('_', '/');
  try {
    return atob(digits.padEnd(Math.ceil(digits.length / 4) * 4, '='));
  } catch {
    const text = 'This health record could not be read. Please contact technical support.';
    throw Object.assign(new Error(text), { error_codes: [UNREADABLE_CODE] });
  }
}

export function encodePHIDocument(document: object): string {
  const { [MARKER]: _earlierMarker, ...members }: PlainRecord = { ...document };
  const json = JSON.stringify({ ...members, [MARKER]: 1 }, mapTexts(encodeComponent));
  // Member names are written as they are, and each character must fit one byte.
  return btoa(json.replace(/[\u0100-\uffff]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`));
}

/** Undefined when the text holds something that can't be read as a document. Throws when it isn't base64. */
export function decodePHIDocument(text: string | null | undefined): PlainRecord | undefined {
  if (!text) return {};
  const json = decodeBytes(text);
  try {
    let mode = 0;
    const encoded: unknown = JSON.parse(json, (key, value: unknown) => {
      if (key !== MARKER || typeof value !== 'number') return value;
      mode = value;
      return undefined;
    });
    if (!isRecord(encoded)) return undefined;
    return JSON.parse(JSON.stringify(encoded), mapTexts(mode ? decodeURIComponent : decodeLegacyText));
  } catch {
    return undefined;
  }
}

export function isUnreadable(failure: unknown): boolean {
  return get<string[]>(failure, 'error_codes', []).includes(UNREADABLE_CODE);
}
