import { isRecord } from '#/core/utils/records';
import { parseURIParts } from '#/core/utils/url';
import { platform } from '#/phone/device/platform';
import { UnreachableError } from '#/phone/files/file-types';
import { http } from '#/phone/network/http';
import { fetchBlob } from './fetch-blob';
import { findHeader, mergeHeaders, type RequestHeaders } from './headers';
import { formatDataForSending, toParameterText } from './request-body';
import { logRequest } from './request-log';
import { type ResponseRecord, toResponseRecord, toTransportFailure } from './response';
import type { Method } from './route';

const TIME_LIMIT = 60_000;
const FILE_TIME_LIMIT = 300_000;

/** In milliseconds: how long a debug build holds each answer back, to show the app on a slow network. */
export interface DebugLatency {
  apiMinWaitTime?: number;
  apiMaxWaitTime?: number;
}

export interface OutgoingRequest {
  method: Method;
  url: string;
  loggableURL: string;
  headers: RequestHeaders;
  data?: unknown;
  fileName?: string;
  latency?: DebugLatency;
  withoutCookies?: boolean;
}

function drawWaitTime({ apiMinWaitTime = 0, apiMaxWaitTime = 0 }: DebugLatency = {}): number {
  return Math.ceil(Math.random() * Math.abs(apiMaxWaitTime - apiMinWaitTime)) + apiMinWaitTime;
}

/** Lays the data over the URL's own parameters, which otherwise stay exactly as they were written. */
function makeURLQueryString(url: string, data: unknown): string {
  if (typeof data !== 'object' || data === null) return url;
  const [address] = url.split(/[?#]/);
  const isReplaced = (pair: string) =>
    isRecord(data) && Object.keys(parseURIParts(`?${pair}`).params).some((name) => name in data);
  const ownPairs = parseURIParts(url).search.slice(1).split('&');
  const query = [...ownPairs.filter((pair) => !isReplaced(pair)), toParameterText(data)].filter(Boolean).join('&');
  return query ? `${address}?${query}` : `${address}`;
}

/** Sends a request. Whatever goes wrong on the way ends as a record with status 500. */
export async function doNetworkRequest(request: OutgoingRequest): Promise<ResponseRecord> {
  if (!/^https:\/\//i.test(request.url)) throw new Error('HTTPS protocol required');

  const isDownload = request.method === 'BLOB:GET';
  const method = isDownload ? 'GET' : request.method.toUpperCase();
  const url = method === 'GET' ? makeURLQueryString(request.url, request.data) : request.url;
  const body =
    method === 'GET' ? undefined : formatDataForSending(request.data, findHeader(request.headers, 'content-type'));
  // Only the HTTP client knows the boundary that a multipart content type must name.
  const headers = mergeHeaders(request.headers, Array.isArray(body) ? { 'Content-Type': null } : {});
  const timeLimit = isDownload || Array.isArray(body) ? FILE_TIME_LIMIT : TIME_LIMIT;

  const logResponse = platform.isDebugMode() ? logRequest(method, request.loggableURL, headers) : undefined;
  try {
    const answer = isDownload
      ? await fetchBlob({ url, headers, timeLimit, fileName: request.fileName ?? `download-${Date.now()}` })
      : await http.request({ method, url, headers, body, timeLimit, withoutCookies: request.withoutCookies });
    const waitTime = platform.isDebugMode() ? drawWaitTime(request.latency) : 0;
    if (waitTime) await new Promise((resolve) => setTimeout(resolve, waitTime));
    else logResponse?.(answer);
    return 'path' in answer ? { ...toResponseRecord({ ...answer, text: '' }), body: answer } : toResponseRecord(answer);
  } catch (failure) {
    // A download can also fail on the device, and an answer that came may not parse.
    const isUnanswered = isDownload ? failure instanceof UnreachableError : !(failure instanceof SyntaxError);
    return toTransportFailure(failure, isUnanswered);
  }
}
