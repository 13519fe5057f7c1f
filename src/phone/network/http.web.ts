/*
 * Sends requests with the browser's `fetch` and gathers each answer whole, text included, before
 * it resolves. Any status counts as an answer; only a failed or timed-out exchange rejects, and
 * that passes through `failUnlessLeft` first.
 */
import { failUnlessLeft } from './cut-off';
import type { FormPart, HTTP, HTTPAnswer, HTTPRequest } from './http-types';
import { toReachableURL } from './local-origin';

async function toFormData(parts: FormPart[]): Promise<FormData> {
  const form = new FormData();
  for (const { name, value } of parts) {
    if (typeof value === 'string') {
      form.append(name, value);
    } else {
      // The picked file is read through its address, then wrapped again so that the picker's type
      // wins over the one found in reading.
      const content = await (await fetch(value.uri)).blob();
      form.append(name, new Blob([content], { type: value.type ?? content.type }), value.name);
    }
  }
  return form;
}

async function send({ method, url, headers, body, timeLimit, withoutCookies }: HTTPRequest): Promise<HTTPAnswer> {
  // The form is built before the timer starts, so reading files costs none of the time limit.
  // Reading the answer's text still falls under it.
  const response = await fetch(toReachableURL(url), {
    method,
    headers,
    body: Array.isArray(body) ? await toFormData(body) : body,
    cache: 'no-store',
    credentials: withoutCookies ? 'omit' : 'same-origin',
    signal: AbortSignal.timeout(timeLimit),
  });
  const { status, statusText } = response;
  return { status, statusText, headers: Object.fromEntries(response.headers), text: await response.text() };
}

export const http: HTTP = {
  request: (request) => failUnlessLeft(send(request)),

  // A page can't reach an HttpOnly cookie: the server ends that one at sign-out.
  async clearAllCookies() {
    // "a=1; b=2" yields a and b, each then expired at the root path.
    for (const [name] of document.cookie.matchAll(/[^=;\s]+(?==)/g)) document.cookie = `${name}=; Max-Age=0; Path=/`;
  },
};
