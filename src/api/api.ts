import type { ConfigManager } from '#/core/config/config-manager';
import { SessionEndedError } from '#/core/session-ended-error';
import { AnalyticsAPIEngine, type AnalyticsOptions } from './analytics/analytics-api-engine';
import type { AnalyticsEvent } from './analytics/analytics-event';
import { analyticsRoutes } from './analytics/analytics-routes';
import { getErrorMessage } from './api-error';
import { OmbrixAPIEngine } from './main/ombrix-api-engine';
import { MapsAPIEngine } from './maps/maps-api-engine';
import { mapsRoutes } from './maps/maps-routes';
import { PaymentProcessorAPIEngine, paymentProcessorRoutes } from './payments/payment-processor-api-engine';
import type { RouteMethods } from './route';
import { practiceRoutes } from './routes/practice-routes';
import type { ombrixRoutes } from './routes/routes';
import { vaultRoutes } from './vault/vault-routes';
import { ZemloxAPIEngine } from './vault/zemlox-api-engine';

/** What the engines need of the application that owns them. */
export interface APIApplication {
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
}

export interface APIOptions {
  configManager: ConfigManager;
  application?: APIApplication;
  analyticsAPI?: AnalyticsOptions;
}

export type EngineKey = 'zemloxAPI' | 'mapsAPI' | 'paymentProcessorAPI' | 'analyticsAPI' | 'ombrixAPI';

type Callable = (...args: never[]) => unknown;
type Members<Engine> = { [Name in keyof Engine as Engine[Name] extends Callable ? Name : never]: Engine[Name] };

/** The names of an engine's routes and methods. */
export type EngineMember<Key extends EngineKey> = keyof Members<API[Key]> & string;
export type EngineArguments<Key extends EngineKey, Name> = Parameters<
  Extract<API[Key][Name & keyof API[Key]], Callable>
>;
export type EngineResult<Key extends EngineKey, Name> = ReturnType<Extract<API[Key][Name & keyof API[Key]], Callable>>;

/** The one object through which the application reaches every outside service. */
export class API {
  readonly zemloxAPI: ZemloxAPIEngine & RouteMethods<typeof vaultRoutes>;
  readonly mapsAPI: MapsAPIEngine & RouteMethods<typeof mapsRoutes>;
  readonly paymentProcessorAPI: PaymentProcessorAPIEngine & RouteMethods<typeof paymentProcessorRoutes>;
  readonly analyticsAPI: AnalyticsAPIEngine & RouteMethods<typeof analyticsRoutes>;
  /** Starts with the practice's routes, which the sign-in page needs. Its owner registers `ombrixRoutes` when it has them. */
  readonly ombrixAPI: OmbrixAPIEngine & RouteMethods<typeof ombrixRoutes>;

  private configManager: ConfigManager;
  private application?: APIApplication;
  private started = false;
  private sessionNumber = 0;

  constructor(options: APIOptions) {
    this.configManager = options.configManager;
    this.application = options.application;
    this.zemloxAPI = new ZemloxAPIEngine(this).registerRoutes(vaultRoutes);
    this.mapsAPI = new MapsAPIEngine(this).registerRoutes(mapsRoutes);
    this.paymentProcessorAPI = new PaymentProcessorAPIEngine(this).registerRoutes(paymentProcessorRoutes);
    this.analyticsAPI = new AnalyticsAPIEngine(this, options.analyticsAPI).registerRoutes(analyticsRoutes);
    this.ombrixAPI = new OmbrixAPIEngine(this).registerRoutes(practiceRoutes) as API['ombrixAPI'];
  }

  private get engines() {
    return [this.zemloxAPI, this.mapsAPI, this.paymentProcessorAPI, this.analyticsAPI, this.ombrixAPI];
  }

  setApp(application: APIApplication): this {
    this.application = application;
    return this;
  }

  getApp(): APIApplication | undefined {
    return this.application;
  }

  setConfigManager(configManager: ConfigManager): this {
    this.configManager = configManager;
    return this;
  }

  getConfigManager(): ConfigManager {
    return this.configManager;
  }

  async start(): Promise<void> {
    if (this.started) return;
    for (const engine of this.engines) await engine.start();
    this.started = true;
  }

  async stop(): Promise<void> {
    for (const engine of this.engines) await engine.stop();
  }

  /** Forgets the session: default headers, global error handlers and what the vault engine holds of documents. */
  resetState(): void {
    this.sessionNumber++;
    this.zemloxAPI.resetState();
    this.ombrixAPI.resetState();
  }

  /**
   * The outcome of a call, unless `resetState` comes first: then it fails with a `SessionEndedError`, so that no caller
   * can store or show one person's answer for the next. The call itself goes on, since it may be a save.
   */
  async withinSession<Result>(call: Promise<Result>): Promise<Result> {
    const { sessionNumber } = this;
    const result = await call.catch((error: unknown) => {
      throw sessionNumber === this.sessionNumber ? error : new SessionEndedError();
    });
    if (sessionNumber !== this.sessionNumber) throw new SessionEndedError();
    return result;
  }

  /** The readable text of a failure, for the component base, which stands below this room. */
  readonly getErrorMessage = getErrorMessage;

  /** Calls a route or method of an engine by name; the component base's accessors come here. */
  call<Key extends EngineKey, Name extends EngineMember<Key>>(
    key: Key,
    name: Name,
    ...args: EngineArguments<Key, Name>
  ): EngineResult<Key, Name> {
    const engine = this[key];
    return Reflect.apply(Reflect.get(engine, name) as Callable, engine, args);
  }
}
