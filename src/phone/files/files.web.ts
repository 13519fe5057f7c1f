import { toReachableURL } from '../network/local-origin';
import { type Files, UnknownAppError, UnreachableError } from './file-types';

const downloads: string[] = [];

const blameNetwork = (error: unknown) => {
  throw new UnreachableError(String(error));
};

export const files: Files = {
  async downloadToCache({ url, headers, contentType, timeLimit }) {
    const signal = AbortSignal.timeout(timeLimit);
    const response = await fetch(toReachableURL(url), { headers, cache: 'no-store', signal }).catch(blameNetwork);
    const facts = { status: response.status, headers: Object.fromEntries(response.headers) };
    if (!response.ok) return { ...facts, text: await response.text() };

    const content = await response.blob().catch(blameNetwork);
    // An object URL shares the app's origin, so an uploaded page or drawing must never open as one.
    const type = /html|xml/i.test(contentType ?? content.type)
      ? 'application/octet-stream'
      : (contentType ?? content.type);
    const path = URL.createObjectURL(new Blob([content], { type }));
    downloads.push(path);
    return { ...facts, text: '', path };
  },

  async clearCache() {
    for (const path of downloads.splice(0)) URL.revokeObjectURL(path);
  },

  async downloadFile(fileName, source) {
    if (!/^(blob|data):/.test(source)) throw new Error('Only a downloaded file can be saved');
    const link = document.createElement('a');
    link.href = source;
    link.download = fileName;
    link.click();
  },

  // A new tab would be blocked, since the press that asked for the file lies too far back.
  openFile: ({ path, fileName }) => files.downloadFile(fileName ?? 'document', path),

  openAppStoreForMimeTypeSupport: () => Promise.reject(new UnknownAppError()),
};
