import type { APIError } from './api-error';
import type { APIRoute } from './api-route';
import type { APIEngine } from './engine';
import type { RequestHeaders } from './headers';
import type { OmbrixAPIEngine } from './main/ombrix-api-engine';
import type { RouteURL } from './route-url';

/** `BLOB:GET` is a GET whose answer is written into a file; its body is a `DownloadRecord`. */
export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE' | 'BLOB:GET';

/** An answer whose fields nobody reads. */
export type Answer = Record<string, unknown>;

/** The arguments of a route that takes none. */
export type NoArguments = Record<never, never>;

type Awaitable<T> = T | Promise<T>;
type Empty = undefined | null | false | 0 | '';
type ArgumentName<Args> = Args extends unknown ? keyof Args & string : never;
type ArgumentPath<Args> = ArgumentName<Args> | `${ArgumentName<Args>}.${string}`;

export interface RouteCache<Args> {
  name: string;
  key: (args: Args) => string;
  /** In milliseconds. */
  maxAge: number;
  /** Entries live in memory unless they are to survive a restart. */
  keptOnDevice?: boolean;
}

/** One row of a route table. The members stand in the order in which a call uses them. */
export interface RouteDefinition<Args, Body, Result, Engine extends APIEngine = OmbrixAPIEngine> {
  /** Dotted paths of the arguments without which nothing is sent. */
  required?: ArgumentPath<Args>[] | ((args: Args) => ArgumentPath<Args>[]);
  /** Runs as the call is made, before the engine's default headers are read. */
  prepare?: (args: Args, route: APIRoute<Args, Engine>) => void;
  /** GET when not given. */
  method?: Method | ((args: Args) => Method);
  /** The main engine's API version, 2 when not given. */
  version?: 1 | 2 | 3;
  /** A fixed path, or one made with `path` or `rootPath`. None for a route that `before` always answers. */
  url?: string | ((args: Args, route: APIRoute<Args, Engine>) => RouteURL);
  /** Laid over the default headers and the call's own `headers`. A header without a value is not sent. */
  headers?: RequestHeaders | ((args: Args, route: APIRoute<Args, Engine>) => RequestHeaders);
  /** False when a 401 answer must not sign the user out. */
  needsAuthorization?: boolean;
  /** True where the session's token alone may say who asks: a cookie may be left of somebody who is not signed in here. */
  withoutCookies?: boolean;
  /** For `BLOB:GET`: the name of the file in the cache folder. */
  fileName?: (args: Args) => string;
  cache?: RouteCache<Args>;
  /** A value other than undefined ends the call with that value; nothing is sent. */
  before?: (args: Args, route: APIRoute<Args, Engine>) => Awaitable<NoInfer<Result> | undefined>;
  /** The query of a GET, the body of anything else. May wait, to upload files first. */
  data?: (args: Args, route: APIRoute<Args, Engine>) => unknown;
  /** Turns the answer's body into the result, and may call further routes. An empty result fails the call. */
  mutator?: (body: Body, route: APIRoute<Args, Engine>) => Awaitable<Result | Empty>;
  /** The last word on the result: the place to clean up. */
  success?: (result: NoInfer<Result>, route: APIRoute<Args, Engine>) => Awaitable<NoInfer<Result>>;
  /**
   * Sees every failure before the global error handlers do (`getStatus` and `getBody` read it).
   * A value other than undefined ends the call with that value.
   */
  beforeError?: (error: APIError, route: APIRoute<Args, Engine>) => Awaitable<NoInfer<Result> | undefined>;
  /** The text of a failure, where the engine's own is not the one to show. */
  errorMessage?: (error: APIError) => string | undefined;
}

/** What every call may carry besides the route's own arguments. */
export interface CallOptions {
  headers?: RequestHeaders;
}

/** The argument record can be left out where nothing in it is needed. */
export type CallArguments<Args> = NoArguments extends Args ? [args?: Args & CallOptions] : [args: Args & CallOptions];

/** A declared route: all that is left to know of it is what it takes and what it gives. */
export interface Route<Args, Result, Engine extends APIEngine = OmbrixAPIEngine> {
  run(engine: Engine, name: string, args: Args & CallOptions): Promise<Result>;
}

/** The methods that a route table gives its engine. */
export type RouteMethods<Table> = {
  [Name in keyof Table]: Table[Name] extends { run(engine: never, name: string, args: infer Args): infer Result }
    ? (...args: CallArguments<Args>) => Result
    : never;
};

/** Makes the `route` function for the tables of one engine. */
export function routeFactory<Engine extends APIEngine>() {
  return <Args extends object = NoArguments, Body = Answer, Result = Body>(
    definition: RouteDefinition<Args, Body, Result, Engine>,
  ): Route<Args, Result, Engine> => ({
    run: (engine, name, args) => engine.runRoute(name, definition, args),
  });
}

/**
 * Declares a route of the main server. Name the types, `route<Args, Body>({…})` or `route<Args, Body, Result>({…})`,
 * or name none and annotate the parameters of `url` or `data` and of `mutator`: the result is then inferred.
 * Routes call each other by value, `route.call(getUser, args)`, so one that is called is a constant of its own.
 */
export const route = routeFactory<OmbrixAPIEngine>();
