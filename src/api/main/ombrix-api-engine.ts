import { Platform } from 'react-native';
import { isEnvironmentName } from '#/core/config/environments';
import type { ID } from '#/core/records/id';
import { STORED_KEYS } from '#/core/stored-keys';
import { get, isFilled } from '#/core/utils/records';
import { device } from '#/phone/device/device';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';
import type { APIError } from '../api-error';
import type { RouteFacts } from '../api-route';
import { type AnyCall, APIEngine } from '../engine';
import { JSON_HEADERS, type RequestHeaders } from '../headers';
import { type RouteURL, toSecureLocation } from '../route-url';

export const TOKEN_HEADER_NAME = 'Secure-Authentication-Token';
const PRACTICE_HEADER_NAMES = ['Practice-Id', 'OX-Practice-Id'];
const API_VERSION = 2;
const ERROR_FIELDS = ['errors', 'error', 'status', 'reason', 'message'];

/** `failure` is the response record where there is one; `getStatus` reads it. */
export type GlobalErrorHandler = (route: RouteFacts, failure: unknown, errorValue: unknown) => unknown;

/** The headers by which a request names the practice that it is about. */
export function toPracticeHeaders(practiceID: ID | null | undefined): RequestHeaders {
  return Object.fromEntries(PRACTICE_HEADER_NAMES.map((name) => [name, practiceID?.toString()]));
}

function getResponseError(failure: unknown): unknown {
  const paths = [...ERROR_FIELDS.map((field) => `body.${field}`), ...ERROR_FIELDS];
  const values = paths.map((path) => get(failure, path));
  return values.find((value) => isFilled(value) && ['string', 'object'].includes(typeof value)) ?? failure;
}

/** The practice platform's server API. */
export class OmbrixAPIEngine extends APIEngine {
  /** Until this time a session check needs no request. */
  sessionValidUntil = 0;
  protected readonly invalidResponseText = 'API Error: Server returned an invalid response';
  private globalErrorHandlers: { id: string; handler: GlobalErrorHandler }[] = [];
  private binaryVersion = '';
  private tokenWrites = Promise.resolve();

  override async start(): Promise<void> {
    this.binaryVersion = device.getBuildNumber();
  }

  override resetState(): void {
    super.resetState();
    this.globalErrorHandlers = [];
  }

  override getDefaultHeaders(): RequestHeaders {
    return {
      ...JSON_HEADERS,
      'OX-Client-Version': `${this.binaryVersion}/${this.getConfigValue('build.version', '')}`,
      Platform: Platform.OS,
      ...super.getDefaultHeaders(),
    };
  }

  getAuthToken(): string | undefined {
    return this.getDefaultHeader(TOKEN_HEADER_NAME)?.toString();
  }

  /** Sends the token with every later call and keeps it over a restart; without a token, forgets it. */
  setAuthToken(token?: string | null): void {
    // What was learnt about one session says nothing about the next.
    if (token !== this.getAuthToken()) this.sessionValidUntil = 0;
    this.setDefaultHeader(TOKEN_HEADER_NAME, token || undefined);

    // In turn, or a slow write could bring the token back after a sign-out.
    const key = STORED_KEYS.sessionToken;
    const environment = this.getAPI().getConfigManager().configEnvironment();
    this.tokenWrites = this.tokenWrites
      .then(async () => {
        if (token && environment === (await this.readNextEnvironment())) await secureStorage.setItem(key, token);
        else await secureStorage.removeItem(key);
      })
      .catch(() => console.warn('The session could not be saved on this device'));
  }

  /** Sends the token no more, but leaves it to the next start. */
  suspendAuthToken(): void {
    this.sessionValidUntil = 0;
    this.setDefaultHeader(TOKEN_HEADER_NAME, undefined);
  }

  /** The next start's. It may differ from one chosen for this run alone, whose token its servers must never see. */
  private async readNextEnvironment(): Promise<string> {
    const override = await storage.getItem(STORED_KEYS.environmentOverride);
    return isEnvironmentName(override) ? override : this.getAPI().getConfigManager().getDefaultConfigEnvironment();
  }

  getEndpointConfig() {
    const API_HOST = this.getConfigValue('ombrix.apiEndpoint', '');
    return {
      API_HOST,
      API_VERSION,
      API_LOCATION: toSecureLocation(API_HOST, 'HTTPS protocol required for production builds, (Ombrix API): '),
      API_HEADERS: this.getConfigValue<RequestHeaders>('ombrix.headers', {}),
      API_PROTOCOL: 'https',
      TOKEN_HEADER_NAME,
    };
  }

  /** The handler sees every failed call before its caller does. */
  addGlobalErrorHandler(handler: GlobalErrorHandler, id: string): void {
    this.globalErrorHandlers = [...this.globalErrorHandlers, { id, handler }];
  }

  removeGlobalErrorHandler(id: string): void {
    const entry = this.globalErrorHandlers.find((candidate) => candidate.id === id);
    this.globalErrorHandlers = this.globalErrorHandlers.filter((candidate) => candidate !== entry);
  }

  protected getBaseURL(base: RouteURL['base'], version = API_VERSION): string {
    const location = this.getEndpointConfig().API_LOCATION.replace(/\/+$/, '');
    return base === 'root' ? location : `${location}/api/v${version}`;
  }

  protected override getCallHeaders({ isForeign }: AnyCall): RequestHeaders {
    // Somebody else's server learns nothing of the session, the practice or our own server's settings.
    if (isForeign) return JSON_HEADERS;
    return { ...this.getDefaultHeaders(), ...this.getEndpointConfig().API_HEADERS };
  }

  protected override checkBody(body: unknown, route: AnyCall): void {
    if (get(body, 'success') === false) route.throwError(route.response, get(body, 'reason'));
  }

  protected override onError(route: AnyCall, error: APIError): void {
    const failure = error.response ?? error;
    const errorValue = getResponseError(failure);
    for (const { handler } of this.globalErrorHandlers) handler(route, failure, errorValue);
  }
}
