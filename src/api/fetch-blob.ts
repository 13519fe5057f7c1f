/*
 * Has a file saved to the cache and reshapes the outcome. A saved file gives a record whose `path`
 * is a URI; without a path the plain answer is returned, so callers must tell the two apart.
 */
import { getFilenameExtension, getMimeTypeFromFileExtension } from '#/core/utils/file-names';
import { permissions } from '#/phone/device/permissions';
import { platform } from '#/phone/device/platform';
import { type DownloadRequest, toSafeFileName } from '#/phone/files/file-types';
import { files } from '#/phone/files/files';
import type { HTTPAnswer } from '#/phone/network/http-types';
import { findHeader } from './headers';

/** The body of a `BLOB:GET` answer. */
export interface DownloadRecord {
  status: number;
  headers: Record<string, string>;
  fileName: string;
  extension?: string;
  contentType?: string;
  /** Where the file lies, as a URI. */
  path: string;
}

/** Downloads an answer's body into the cache folder. A refusal comes back as an ordinary answer. */
export async function fetchBlob(request: DownloadRequest): Promise<DownloadRecord | HTTPAnswer> {
  const { fileName } = request;
  // An empty extension becomes undefined, which also skips the lookup of a type.
  const extension = getFilenameExtension(fileName) || undefined;
  const contentType = request.contentType ?? (extension && getMimeTypeFromFileExtension(extension));

  if (platform.isAndroid() && !(await permissions.requestPermissions('storage')).all) {
    throw new Error('File download not permittted');
  }
  const { path, ...answer } = await files.downloadToCache({
    ...request,
    contentType,
    fileName: toSafeFileName(fileName),
  });
  if (!path) return answer;
  // A sign-in or error page can arrive with a success status and would otherwise be kept under the
  // file's name.
  if (contentType && findHeader(answer.headers, 'content-type').startsWith('text/html')) {
    throw new Error('A web page came in place of the file');
  }

  const uri = /^([a-z\d]+:\/\/|data:|blob:)/i.test(path) ? path : `file://${path}`;
  return { status: answer.status, headers: answer.headers, fileName, extension, contentType, path: uri };
}
