import type { HTTPAnswer, HTTPRequest } from '../network/http-types';

export interface DownloadRequest extends Pick<HTTPRequest, 'url' | 'headers' | 'timeLimit'> {
  /** A plain name, without folders. */
  fileName: string;
  contentType?: string;
}

/** A refused download leaves no file: it has the answer's `text` in place of a `path`. */
export interface DownloadAnswer extends HTTPAnswer {
  path?: string;
}

export interface LocalDocument {
  path: string;
  fileName?: string;
  contentType?: string;
  extension?: string;
}

export interface Files {
  /** Writes an answer's body into the cache folder. Fails with an `UnreachableError` where the network is at fault. */
  downloadToCache(request: DownloadRequest): Promise<DownloadAnswer>;
  /** Removes everything that was downloaded or picked. */
  clearCache(): Promise<void>;
  /** Hands a local file or a data URI to the user, to keep under the given name. */
  downloadFile(fileName: string, source: string): Promise<void>;
  /** Shows a document in an outside viewer; fails with a `NoViewerError` when there is none. */
  openFile(document: LocalDocument): Promise<void>;
  /** Fails with an `UnknownAppError` when there is nothing to look for. */
  openAppStoreForMimeTypeSupport(contentType?: string, fileExtension?: string): Promise<void>;
}

/** The download got no answer, or not all of it. */
export class UnreachableError extends Error {}

export class NoViewerError extends Error {
  readonly needExternalApplication = true;

  constructor(
    readonly contentType?: string,
    readonly fileExtension?: string,
  ) {
    super('An external application is needed to open this type of file');
  }
}

export class UnknownAppError extends Error {
  readonly unknownAppForSupport = true;

  constructor() {
    super('No application is known to open this type of file');
  }
}

/** A name that can't leave its folder. Different texts give different names. */
export function toSafeFileName(name: string): string {
  return name.replace(/^\.|[^A-Za-z0-9.-]/g, (character) => `_${character.charCodeAt(0).toString(16)}_`);
}
