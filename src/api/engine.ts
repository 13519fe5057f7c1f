import { get, isFilled } from '#/core/utils/records';
import { device } from '#/phone/device/device';
import type { API } from './api';
import { APIError, getErrorsFromResponse } from './api-error';
import { APIRoute } from './api-route';
import { mergeHeaders, type RequestHeaders } from './headers';
import { type DebugLatency, doNetworkRequest } from './network';
import { isMarkup, isSuccessStatus, type ResponseRecord } from './response';
import type { CallOptions, Route, RouteDefinition, RouteMethods } from './route';
import { APICacheEngine } from './route-cache';
import { buildURL, isAbsoluteURL, type RouteURL } from './route-url';

/** A call as an engine's own rules see it: they know nothing of a single route's arguments. */
export type AnyCall = APIRoute<object, APIEngine>;

function resolve<Value extends string | object, Parameters extends unknown[]>(
  setting: Value | ((...parameters: Parameters) => Value) | undefined,
  ...parameters: Parameters
): Value | undefined {
  return typeof setting === 'function' ? setting(...parameters) : setting;
}

/** One outside service: its address, its headers and the way its answers are read. Runs the calls of its routes. */
export abstract class APIEngine {
  protected abstract readonly invalidResponseText: string;
  private defaultHeaders: RequestHeaders = {};
  private readonly routeNames = new Map<object, string>();
  private cache = new APICacheEngine();
  /** When the service last answered anything, be it a refusal. */
  lastAnswerTime = 0;

  constructor(private readonly api: API) {}

  async start(): Promise<void> {}

  async stop(): Promise<void> {}

  resetState(): void {
    this.defaultHeaders = {};
    this.cache = new APICacheEngine();
  }

  getAPI(): API {
    return this.api;
  }

  getConfigValue<T = unknown>(path: string): T | undefined;
  getConfigValue<T>(path: string, defaultValue: T): T;
  getConfigValue(path: string, defaultValue?: unknown): unknown {
    if (path === 'device.timezone') return device.getTimezone();
    return get(this.api.getConfigManager().getConfig(), path, defaultValue);
  }

  getDefaultHeaders(): RequestHeaders {
    return { ...this.defaultHeaders };
  }

  getDefaultHeader(name: string): RequestHeaders[string] {
    return this.getDefaultHeaders()[name];
  }

  /** Reaches the calls made from now on. */
  setDefaultHeader(name: string, value: RequestHeaders[string]): void {
    this.defaultHeaders[name] = value;
  }

  /** Gives the engine one method for each route of the table that it doesn't have yet. */
  registerRoutes<Table extends Record<string, Route<never, unknown, never>>>(table: Table): this & RouteMethods<Table> {
    for (const [name, route] of Object.entries(table)) {
      if (this.routeNames.get(route) === name) continue;
      if (name in this) throw new TypeError(`The engine already has a member "${name}"`);
      this.routeNames.set(route, name);
      Object.assign(this, { [name]: (args?: object) => this.api.withinSession(this.callRoute(route, args)) });
    }
    return this as this & RouteMethods<Table>;
  }

  callRoute<Result>(route: Route<never, Result, never>, args: object = {}): Promise<Result> {
    // The typed ways in, a route's method and `APIRoute.call`, have checked the arguments.
    return route.run(this as never, this.routeNames.get(route) ?? '', args as never);
  }

  async runRoute<Args extends object, Body, Result>(
    name: string,
    definition: RouteDefinition<Args, Body, Result, this>,
    args: Args & CallOptions,
  ): Promise<Result> {
    const route = new APIRoute<Args, this>(this, name, args);
    route.needsAuthorization = definition.needsAuthorization ?? true;
    try {
      return await this.answer(route, definition);
    } catch (failure) {
      return this.fail(route, definition, failure);
    }
  }

  /** What a relative URL is joined to. Throws when the configured address isn't https. */
  protected abstract getBaseURL(base: RouteURL['base'], version?: number): string;

  /** The headers of one call, before the route adds its own. */
  protected getCallHeaders(_route: AnyCall): RequestHeaders {
    return this.getDefaultHeaders();
  }

  /** Fails a call whose answer is a refusal in the service's own terms, although its status tells of success. */
  protected checkBody(_body: unknown, _route: AnyCall): void {}

  /** Where the service puts the errors of a failure status, if not in the usual places. */
  protected pickErrors(_body: unknown): unknown {
    return undefined;
  }

  protected onSuccess(_route: AnyCall, _result: unknown): void {}

  protected onError(_route: AnyCall, _error: APIError): void {}

  private async answer<Args extends object, Body, Result>(
    route: APIRoute<Args, this>,
    definition: RouteDefinition<Args, Body, Result, this>,
  ): Promise<Result> {
    // Nothing waits before the request is built, so a call carries the session that stood when it was made.
    const loggableURL = this.buildRequest(route, definition);
    const { args } = route;
    const { cache } = definition;
    const slot = cache && {
      ...cache,
      key: `${cache.name}:${this.getConfigValue('environment', '')}:${cache.key(args)}`,
    };

    const answers = this.cache;
    const cached = slot && (await answers.read<Result>(slot));
    if (cached !== undefined) return cached;

    let result: Result | undefined = await definition.before?.(args, route);
    if (result === undefined) {
      route.data = await definition.data?.(args, route);
      const { method, url, headers, data, fileName } = route;
      const latency = this.getConfigValue<DebugLatency>('api');
      const { withoutCookies } = definition;
      const request = { method, url, loggableURL, headers, data, fileName, latency, withoutCookies };
      route.response = await doNetworkRequest(request);
      if (!route.response.isUnanswered) this.lastAnswerTime = Date.now();
      result = await this.readAnswer(route, definition, route.response);
      this.onSuccess(route, result);
    }
    // After a sign-out the cache is another, and nothing of the person may be left on the device.
    if (slot && answers === this.cache) await answers.write(slot, result);
    return result;
  }

  /** Fills in the route's method, URL and headers, and returns the URL as it may be logged. */
  private buildRequest<Args extends object, Body, Result>(
    route: APIRoute<Args, this>,
    definition: RouteDefinition<Args, Body, Result, this>,
  ): string {
    const { args } = route;
    const missing = resolve(definition.required, args)?.find((path) => get(args, path) === undefined);
    if (missing) throw new Error(`${route.name}: "${missing}" is required`);
    definition.prepare?.(args, route);

    const { url = '' } = definition;
    const target: RouteURL = typeof url === 'string' ? { base: 'service', text: url, loggable: url } : url(args, route);
    const baseURL = this.getBaseURL(target.base, definition.version);
    const complete = (text: string) => (isAbsoluteURL(text) ? text : buildURL(baseURL, text));

    route.method = resolve(definition.method, args) ?? 'GET';
    route.url = complete(target.text);
    route.isForeign = isAbsoluteURL(target.text);
    route.fileName = definition.fileName?.(args);
    route.headers = mergeHeaders(this.getCallHeaders(route), args.headers, resolve(definition.headers, args, route));
    return complete(target.loggable);
  }

  private async readAnswer<Args extends object, Body, Result>(
    route: APIRoute<Args, this>,
    { mutator, success }: RouteDefinition<Args, Body, Result, this>,
    response: ResponseRecord,
  ): Promise<Result> {
    if (!isSuccessStatus(response.status)) route.throwError(response, this.pickErrors(response.body));
    const { errors, errorCodes } = getErrorsFromResponse(response);
    if (isFilled(errors) && isFilled(errorCodes)) route.throwError(response, errors, errorCodes);

    const invalid = () => route.throwError(response, this.invalidResponseText);
    // Silence acknowledges a write but answers no question. A foreign address may answer as it likes.
    const isUnanswered = response.body === '' && route.method === 'GET';
    if (!route.isForeign && (response.body === null || isUnanswered || isMarkup(response.body))) invalid();
    const body = response.body || {};
    if (mutator && typeof body !== 'object') invalid();
    this.checkBody(body, route);

    // A table's types are its promise of what the service sends; a route without a mutator gives the body itself.
    const result = mutator ? (await mutator(body as Body, route)) || invalid() : (body as Result);
    return success ? success(result, route) : result;
  }

  private async fail<Args extends object, Body, Result>(
    route: APIRoute<Args, this>,
    definition: RouteDefinition<Args, Body, Result, this>,
    failure: unknown,
  ): Promise<Result> {
    // A mutator that trips over a missing field says nothing a person could use.
    const errors = failure instanceof TypeError && route.response ? this.invalidResponseText : undefined;
    const error =
      failure instanceof APIError ? failure : APIError.from({ response: failure, errors, route, engine: this });

    const recovered = await definition.beforeError?.(error, route);
    if (recovered !== undefined) return recovered;

    // The failure of a call that this one made has been reported by its own engine: a vault's 401 signs nobody out.
    if (error.route === route) this.onError(route, error);
    const message = definition.errorMessage?.(error);
    throw message ? APIError.from({ response: error.response, errors: message, route, engine: this }) : error;
  }
}
