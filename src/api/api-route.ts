import type { API } from './api';
import { APIError } from './api-error';
import type { APIEngine } from './engine';
import type { RequestHeaders } from './headers';
import type { OmbrixAPIEngine } from './main/ombrix-api-engine';
import type { ResponseRecord } from './response';
import type { CallArguments, CallOptions, Method, Route } from './route';

/** What errors and their handlers know of the call that failed. */
export interface RouteFacts {
  readonly name: string;
  readonly needsAuthorization: boolean;
  readonly method: Method;
  readonly url: string;
  readonly headers: RequestHeaders;
}

/** One call of a route: what its hooks are handed. It lives until the call ends. */
export class APIRoute<Args, Engine extends APIEngine = OmbrixAPIEngine> implements RouteFacts {
  needsAuthorization = true;
  method: Method = 'GET';
  url = '';
  /** True when the address was given whole, and so need not belong to the engine's service. */
  isForeign = false;
  headers: RequestHeaders = {};
  fileName?: string;
  /** What the route's `data` gave. */
  data?: unknown;
  /** The answer, once it has come. */
  response?: ResponseRecord;

  constructor(
    readonly engine: Engine,
    readonly name: string,
    readonly args: Args & CallOptions,
  ) {}

  /** The way to the other engines: `route.api.zemloxAPI.uploadBlob(…)`. */
  get api(): API {
    return this.engine.getAPI();
  }

  /** Calls another route of the same engine. */
  call<OtherArgs, Result>(other: Route<OtherArgs, Result, Engine>, ...args: CallArguments<OtherArgs>): Promise<Result> {
    return this.api.withinSession(this.engine.callRoute(other, args[0]));
  }

  /** Fails the call. Errors and error codes that are not given are picked from the response. */
  throwError(response: unknown, errors?: unknown, errorCodes?: string[]): never {
    throw APIError.from({ response, errors, errorCodes, route: this, engine: this.engine });
  }
}
