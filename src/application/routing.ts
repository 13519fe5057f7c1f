import type { CurrentScene, NavigatorServices, RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import { isAdminUser, isAnalyzerUser, isAttendeeUser } from '#/core/domain/roles';
import type { IntentParams } from '#/core/records/ui';
import type { UserRecord } from '#/core/records/user';
import type { AppNavigationService } from '#/navigation/app-navigation-service';
import type { RouteInfo } from '#/navigation/route-entry';
import { ErrorReporting } from './error-reporting';

export const hasNoPagesOnThePhone = (user: UserRecord | undefined) => isAdminUser(user) || isAnalyzerUser(user);

/** Sends the person to a page, also before there is a navigator to show it. */
export class Routing extends ErrorReporting {
  declare navigationService: AppNavigationService;
  navigator: NavigatorServices | undefined;
  /** The last route asked for during the start, until it is shown. */
  protected defaultRoute: RouteRequest | undefined;

  override resolveState(args: ResolveArgs) {
    return {
      ...super.resolveState(args),
      ...this.getState<{ currentRoute: RouteInfo | null }>({ currentRoute: null }),
    };
  }

  override getNavigationService(): AppNavigationService {
    return this.navigationService;
  }

  override getNavigator(): NavigatorServices | undefined {
    return this.navigator;
  }

  override getCurrentScene(): CurrentScene | undefined {
    return this.navigator?.currentScene;
  }

  onNavigatorReady(navigator: NavigatorServices): void {
    this.navigator = navigator;
    void this.showDefaultRoute();
  }

  /** Without a route, goes to the default one. Until there is a navigator, the route is only remembered. */
  override async navigateTo(route: RouteRequest = this.defaultRoute ?? this.getHomeRoute()): Promise<unknown> {
    this.defaultRoute = this.navigator ? undefined : route;
    return this.navigator && this.navigationService.navigateTo(route);
  }

  showRoute(currentRoute: RouteInfo): void {
    this.updateAppConfig({ navigation: { flow: currentRoute.flow, page: currentRoute.page } });
    const former = this.getState('currentRoute');
    const isFirst = !former;
    if (former?.stay !== currentRoute.stay) this.takeToastsAlong();
    this.setState({ currentRoute });
    // The store's notice of this route redraws everything: a moment later, it would draw the first page twice.
    if (isFirst) this.store.notifyNow();
  }

  /** Never fails: the navigation service logs a failure and sees to it that some page shows. */
  protected async showDefaultRoute(): Promise<void> {
    await this.navigateTo().catch(() => {});
  }

  /** Where somebody starts: the page after the sign-in page when signed in, else the sign-in page, as for a guest. */
  protected getHomeRoute(): RouteRequest {
    const initialRoute = this.navigationService.getInitialRoute();
    const user = this.store.selectors.getMasterUser(this.store.getState());
    const hasHome = user && !hasNoPagesOnThePhone(user) && !isAttendeeUser(user);
    return (hasHome && this.navigationService.getNext(initialRoute)) || initialRoute;
  }

  /** A phone keeps no browser history: all that remains of an entry is its parameters. */
  updateBrowserNavigationStack(_route: RouteRequest | undefined, params?: IntentParams): void {
    if (params) void this.mergeIntentParams(params);
  }

  protected mergeIntentParams(params: IntentParams): Promise<void> {
    const { dispatch, actions, getState } = this.store;
    return dispatch(actions.updateUIIntentParams({ ...getState().ui.intentParams, ...params }));
  }
}
