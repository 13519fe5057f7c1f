import { toFormData } from '#/core/utils/form-data';
import { isRecord } from '#/core/utils/records';
import { toQueryString } from '#/core/utils/url';
import type { FileReference, FormPart, HTTPRequest } from '#/phone/network/http-types';

/** What a route's `data` gives to upload files: `new FileUpload({ file })`. */
export class FileUpload {
  constructor(readonly files: Record<string, FileReference>) {}
}

const withoutPrivateMembers = (key: string, value: unknown) => (key.startsWith('_') ? undefined : value);

function toParts(data: object): FormPart[] {
  if (data instanceof FileUpload) return Object.entries(data.files).map(([name, value]) => ({ name, value }));
  return toFormData(data).map(({ name, value }) => ({ name, value: String(value) }));
}

/** The text of a query or a form, without "?". Nested values are named as in a multipart form: `visit[amount]`. */
export function toParameterText(data: object): string {
  return toQueryString(isRecord(data) ? toFormData(data) : data, '');
}

/** Encodes a request's data as its content type asks. */
export function formatDataForSending(data: unknown, contentType: string): HTTPRequest['body'] {
  if (data == null) return undefined;
  if (typeof data === 'string') return data;
  if (typeof data === 'object') {
    if (data instanceof FileUpload || /^multipart\/form-data/i.test(contentType)) return toParts(data);
    if (/^application\/x-www-form-urlencoded/i.test(contentType)) return toParameterText(data);
  }
  return JSON.stringify(data, withoutPrivateMembers);
}
