import type { RouteRequest } from '#/component/navigation-services';
import { clearLocalStorage } from '#/component/saved-session';
import { getDebugData, saveDebugData } from '#/core/debug-data';
import { STORED_KEYS } from '#/core/stored-keys';
import { cloneDeep, get, type PlainRecord, set } from '#/core/utils/records';
import { getRoutes, type RouteRegistry } from '#/navigation/route-registry';
import { storage } from '#/phone/storage/storage';
import { withoutSecrets } from '#/store/recorded-actions';
import { Links } from './links';

const DEVELOPER_KEYS = [STORED_KEYS.developerSession, STORED_KEYS.environmentOverride, STORED_KEYS.practiceOverride];

/** What a developer saves on the device in order to come back to a situation. It holds no credentials. */
export class DeveloperSession extends Links {
  private pageData: PlainRecord | undefined = this.props.pageData;

  /** In debug mode, a value of the application's state or, under `pageData`, one that a field fills itself with. */
  override getDeveloperSessionProp(path: string, fallback?: unknown): unknown {
    if (this.props.onGetSessionProp) return this.props.onGetSessionProp(path, fallback);
    return this.isDebugEnabled() ? get({ ...this.getState(), pageData: this.pageData }, path, fallback) : undefined;
  }

  setDeveloperPageData(path: string, value: unknown): void {
    this.pageData = cloneDeep(this.pageData ?? {});
    set(this.pageData, path, value);
  }

  collectDebugData() {
    return {
      data: this.store.recordedActions,
      debugEnabled: this.isDebugEnabled(),
      environment: this.getEnvironment(),
      intentURI: this.intentURI,
      pageData: withoutSecrets(this.pageData),
      practiceHandle: this.getState('currentPractice')?.handle,
    };
  }

  getDebugData(): Promise<PlainRecord> {
    return getDebugData();
  }

  async saveDebugData(): Promise<void> {
    if (this.isDebugEnabled()) await saveDebugData(this.collectDebugData());
  }

  async saveDebugRoute(route: RouteRequest | undefined = this.navigationService.getCurrentRoute()): Promise<void> {
    if (!this.isDebugEnabled()) return;
    const defaultRoute = { flow: route?.flow, page: route?.page, force: true };
    await saveDebugData({ ...(await getDebugData()), defaultRoute });
  }

  async saveDebugPageData(data: PlainRecord = {}, route?: RouteRequest): Promise<void> {
    if (!this.isDebugEnabled()) return;
    const { navigationService } = this;
    const target = route ? navigationService.getRouteInfo(route) : navigationService.getCurrentRoute();
    this.pageData = { ...this.pageData, [`${target?.flow}/${target?.page}`]: data };
    await saveDebugData({ ...(await getDebugData()), ...this.collectDebugData() });
  }

  async debugSnapshot(): Promise<void> {
    await this.clearDebugData();
    await this.saveDebugData();
    await this.saveDebugRoute();
  }

  async clearDebugData(): Promise<void> {
    if (!this.isDebugEnabled()) return;
    try {
      await Promise.all([...DEVELOPER_KEYS.map((key) => storage.removeItem(key)), clearLocalStorage()]);
      console.log('Developer session cleared successfully!');
    } catch {
      console.warn('There was an error trying to clear your local developer session');
    }
  }

  enableAPIDebug(): void {
    this.updateAppConfig({ api: { apiMinWaitTime: 1000, apiMaxWaitTime: 5000 } });
  }

  getApplicationPages(): RouteRegistry {
    return getRoutes();
  }

  /** Opens the route, and lists the pages of its flow in the console. */
  displayFullRouteFlow(route: RouteRequest): Promise<unknown> {
    console.log(route.flow, route.flow && Object.keys(this.getApplicationPages()[route.flow] ?? {}));
    return this.navigateTo(route);
  }

  private isDebugEnabled(): boolean {
    return this.store.getState().ui.debugEnabled;
  }
}
