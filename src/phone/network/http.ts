import { type TurboModule, TurboModuleRegistry } from 'react-native';
import type { FormPart, HTTP } from './http-types';
import { toReachableURL } from './local-origin';

interface Networking extends TurboModule {
  clearCookies(done: () => void): void;
}

function toFormData(parts: FormPart[]): FormData {
  const form = new FormData();
  // React Native streams a part that names a `uri` from the disk; the standard types know only blobs.
  for (const { name, value } of parts) form.append(name, value as string | Blob);
  return form;
}

function parseHeaders(lines: string): Record<string, string> {
  const matches = [...lines.matchAll(/^([^:\r\n]+): *(.*)$/gm)];
  return Object.fromEntries(matches.map(([, name = '', value = '']) => [name, value]));
}

// Not `fetch`, which on a phone can't send a file by its address.
export const http: HTTP = {
  request: ({ method, url, headers, body, timeLimit, withoutCookies }) =>
    new Promise((resolve, reject) => {
      const request = new XMLHttpRequest();
      request.open(method, toReachableURL(url));
      request.timeout = timeLimit;
      request.withCredentials = !withoutCookies;
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      // Android's client would keep every answer, health records too, in a cache on the disk.
      request.setRequestHeader('Cache-Control', 'no-cache, no-store');
      request.onload = () =>
        resolve({
          status: request.status,
          statusText: request.statusText,
          headers: parseHeaders(request.getAllResponseHeaders() ?? ''),
          text: request.responseText,
        });
      // After a failure the text holds the system's reason.
      request.onerror = () => reject(new Error(request.responseText || 'Network request failed'));
      request.ontimeout = () => reject(new Error('Network request timed out'));
      request.onabort = () => reject(new Error('Network request aborted'));
      request.send(Array.isArray(body) ? toFormData(body) : body);
    }),

  clearAllCookies: () =>
    new Promise((resolve) => {
      const networking = TurboModuleRegistry.get<Networking>('Networking');
      if (networking) networking.clearCookies(() => resolve());
      else resolve();
    }),
};
