/*
 * Gives a component its application, store, theme and navigator, and forwards engine and
 * navigation calls to them. The application and store come from the component's own fields first,
 * then from the context; theme, navigator and page come from the context alone. Engine shortcuts
 * run through `apiCall` to the application's API. Most lookups throw when their service is
 * missing, while a few answer with a fallback, `undefined` or false.
 */
import type { API, EngineArguments, EngineKey, EngineMember, EngineResult } from '#/api/api';
import type { ConfigManager } from '#/core/config/config-manager';
import type { Theme } from '#/core/theme/theme';
import { FlaggedComponent } from '#/framework/component/flagged-component';
import type { DataStore, StoreOperation } from '#/store/data-store';
import type { ApplicationServices } from './application-services';
import type { ComponentContext, PageServices } from './component-context';
import type { BaseProps } from './component-props';
import type { CurrentScene, NavigationServices, NavigatorServices, RouteRequest } from './navigation-services';

/**
 * Turns a missing service into an error that names it, rather than a later failure on `undefined`.
 */
function required<Service>(service: Service | undefined, name: string): Service {
  if (!service) throw new Error(`No ${name} is reachable from this component`);
  return service;
}

/** The first layer of `ComponentBase`: the way to the application and its services. */
export class ServiceAccess extends FlaggedComponent {
  /**
   * `declare` gives these fields a type without emitting them, since an emitted field could
   * overwrite with `undefined` what the base constructor has set.
   */
  declare readonly props: BaseProps & { children?: unknown };
  declare readonly context: ComponentContext;
  /** Set by the application alone, which has no context to find itself and its store in. */
  declare application?: ApplicationServices;
  declare store?: DataStore;

  override provideContext(): ComponentContext {
    return {};
  }

  /** For what must also work outside an application. */
  protected findApp(): ApplicationServices | undefined {
    return this.application ?? this.context.application;
  }

  getApp(): ApplicationServices {
    return required(this.findApp(), 'application');
  }

  /** The store, or the result of an operation on it: `this.getStore(({ state, selectors }) => …)`. */
  getStore(): DataStore;
  getStore<Result>(operation: (record: StoreOperation) => Result): Result;
  getStore(operation?: (record: StoreOperation) => unknown): unknown {
    // The check comes before the operation, so an operation never runs without a store.
    const store = required(this.store ?? this.context.store, 'store');
    return operation ? store.storeOperation(operation) : store;
  }

  getTheme(): Theme {
    return required(this.context.theme, 'theme');
  }

  getConfigManager(): ConfigManager {
    return this.getApp().getConfigManager();
  }

  /**
   * Outside an application the fallback is the answer; inside, it is passed on and the application
   * decides.
   */
  getDeveloperSessionProp(path: string, fallback?: unknown): unknown {
    const app = this.findApp();
    return app ? app.getDeveloperSessionProp(path, fallback) : fallback;
  }

  getAPI(): API {
    return this.getApp().getAPI();
  }

  /**
   * The key fixes which names, arguments and result type are allowed. `ombrixAPI('getVisit', {
   * visitID })` arrives here as key `ombrixAPI`, name `getVisit` and one argument.
   */
  apiCall<Key extends EngineKey, Name extends EngineMember<Key>>(
    key: Key,
    name: Name,
    ...args: EngineArguments<Key, Name>
  ): EngineResult<Key, Name> {
    return this.getAPI().call(key, name, ...args);
  }

  ombrixAPI<Name extends EngineMember<'ombrixAPI'>>(
    name: Name,
    ...args: EngineArguments<'ombrixAPI', Name>
  ): EngineResult<'ombrixAPI', Name> {
    return this.apiCall('ombrixAPI', name, ...args);
  }

  zemloxAPI<Name extends EngineMember<'zemloxAPI'>>(
    name: Name,
    ...args: EngineArguments<'zemloxAPI', Name>
  ): EngineResult<'zemloxAPI', Name> {
    return this.apiCall('zemloxAPI', name, ...args);
  }

  mapsAPI<Name extends EngineMember<'mapsAPI'>>(
    name: Name,
    ...args: EngineArguments<'mapsAPI', Name>
  ): EngineResult<'mapsAPI', Name> {
    return this.apiCall('mapsAPI', name, ...args);
  }

  paymentProcessorAPI<Name extends EngineMember<'paymentProcessorAPI'>>(
    name: Name,
    ...args: EngineArguments<'paymentProcessorAPI', Name>
  ): EngineResult<'paymentProcessorAPI', Name> {
    return this.apiCall('paymentProcessorAPI', name, ...args);
  }

  analyticsAPI<Name extends EngineMember<'analyticsAPI'>>(
    name: Name,
    ...args: EngineArguments<'analyticsAPI', Name>
  ): EngineResult<'analyticsAPI', Name> {
    return this.apiCall('analyticsAPI', name, ...args);
  }

  getNavigationService(): NavigationServices {
    return this.getApp().getNavigationService();
  }

  getNavigator(): NavigatorServices | undefined {
    return this.context.navigator;
  }

  /**
   * Undefined outside a navigator, and also while the navigator has no scene.
   */
  getCurrentScene(): CurrentScene | undefined {
    return this.getNavigator()?.currentScene;
  }

  getParentPage(): PageServices | undefined {
    return this.context.page;
  }

  /**
   * Being `async`, this rejects rather than throws when no application is reachable, so callers
   * can handle both kinds of failure on the promise. The same holds for the two methods below.
   */
  async navigateTo(route: RouteRequest): Promise<unknown> {
    return this.getNavigationService().navigateTo(route);
  }

  async navigateNext(options?: RouteRequest): Promise<unknown> {
    return this.getNavigationService().navigateNext(options);
  }

  async navigateBack(options?: RouteRequest): Promise<unknown> {
    return this.getNavigationService().navigateBack(options);
  }

  /**
   * Uses `findApp`, so a component outside an application gets false where `navigateBack` would
   * reject.
   */
  canNavigateBack(): boolean {
    return this.findApp()?.getNavigationService().canNavigateBack() ?? false;
  }

  /**
   * Needs both a page and a navigator: with either missing, updates go through. The component
   * passes itself so that the navigator can read its `noNavigatorStateFreezes` property.
   */
  override areUpdatesFrozen(): boolean {
    const { page, navigator } = this.context;
    return Boolean(page && navigator?.stateUpdatesAreFrozen(this));
  }
}
