import { getErrorMessage } from '#/api/api-error';
import type { ApplicationServices, LoginResult } from '#/component/application-services';
import type { RouteRequest } from '#/component/navigation-services';
import { keyboard } from '#/phone/screen/keyboard';
import type { DataStore } from '#/store/data-store';
import { type NavigationResult, NavigationService } from './navigation-service';
import type { Direction, RouteEntry, RouteInfo } from './route-entry';

export const LOGIN_ROUTE = { authorizationRequired: 'auth', flow: 'auth', page: 'LoginPage' } as const;

const BRANDING_WAIT_MS = 1500;

/** What the navigation service needs of the `Application`. */
export interface NavigationHost extends ApplicationServices {
  /** Nothing until the navigator has mounted. */
  getNavigator(): object | undefined;
  /** Until this has succeeded once, only the sign-in page's route is sure to be known. */
  loadLaterCode(): Promise<unknown>;
  /** False when the device knows of no open session. */
  mayUseCookie(): Promise<boolean>;
  /** Makes the route the state `currentRoute` and the configuration's `navigation`. */
  showRoute(route: RouteInfo): void;
}

/** Adds to the ways between pages what this app needs: the session check, and telling store, analytics and screen. */
export class AppNavigationService extends NavigationService {
  readonly app: NavigationHost;
  readonly store: DataStore;
  private readonly initialRoute: RouteRequest;
  /** Shared by navigations that overlap, so that they sign in once. */
  private cookieSignIn: Promise<LoginResult | undefined> | undefined;

  constructor(app: NavigationHost, store: DataStore, initialRoute: RouteRequest = LOGIN_ROUTE) {
    super();
    this.app = app;
    this.store = store;
    this.initialRoute = initialRoute;
  }

  getInitialRoute(): RouteRequest {
    return this.initialRoute;
  }

  override async navigateTo(request: RouteRequest | null | undefined): NavigationResult {
    try {
      if (request && !this.getRouteInfo(request)) await this.app.loadLaterCode();
    } catch (error) {
      this.app.pushToast({ type: 'error', message: getErrorMessage(error) });
      return undefined;
    }
    return super.navigateTo(request);
  }

  /** For when the session lets go of its visit or patient: their pages would show, and write to, the next one's. */
  forgetVisitPages(): void {
    this.forgetPages(({ about }) => about !== undefined);
  }

  /** For when staff turn to another patient. Pages about a visit keep theirs. */
  forgetPatientPages(): void {
    this.forgetPages(({ about }) => about === 'patient');
  }

  async admit(route: RouteInfo): NavigationResult {
    const joinsSignIn = this.cookieSignIn && route.authorizationRequired === 'auth';
    if (this.isSignedIn() && !joinsSignIn) return route;
    if (route.force || route.authorizationRequired === false) {
      if (route.flow === 'demo') await this.validateUserSession(false);
      return route;
    }
    const instead = await this.validateUserSession(route.authorizationRequired);
    if (!instead) return route;
    return this.findRouteInfo({ reset: true, toast: route.toast, ...instead });
  }

  /** Picks up the session if there is one. Answers the route to go to instead of the one asked for, if any. */
  async validateUserSession(required: RouteEntry['authorizationRequired']): Promise<RouteRequest | undefined> {
    if (!this.cookieSignIn && this.hasUser() && (await this.app.getAPI().ombrixAPI.validateSession())) return undefined;
    this.cookieSignIn ??= this.signInWithCookie().finally(() => {
      this.cookieSignIn = undefined;
    });
    const session = await this.cookieSignIn;
    if (required === 'auth') return session?.nextRoute;
    // A locked account, or one of another practice, has an answer but no user.
    return session && this.hasUser() ? undefined : (session?.nextRoute ?? this.getInitialRoute());
  }

  protected beforeNavigation(): void {
    const { app } = this;
    app.toggleSideMenu(false);
    app.toggleSideBar(false);
    app.popAllModals();
    app.popAllToasts();
  }

  protected changeRoute({ urlParams, ...route }: RouteInfo, direction: Direction): RouteInfo | undefined {
    const { app, store } = this;
    if (!app.getNavigator()) return undefined;
    keyboard.dismiss();
    const { flow, page, props, force, reset } = route;
    if (urlParams) void store.dispatch(store.actions.updateUIIntentParams(urlParams));
    const finalizePromise = store.dispatch(store.actions.setUICurrentRoute({ flow, page, props, force, reset }));
    const left = { flow: this.getCurrentFlow(), page: this.getCurrentPage(), area: this.getCurrentArea() };
    app.triggerAnalyticsEvent({ action: 'navigateTo', actionTarget: page, targetType: flow, ...left });
    return { ...route, finalizePromise, right: direction === 'back' };
  }

  protected updateCurrentPage(route: RouteInfo): void {
    this.app.showRoute(route);
    if (route.toast) this.app.pushToast(route.toast);
  }

  protected getFallbackRoutes(): RouteRequest[] {
    const home = this.isSignedIn() && this.getNext(this.initialRoute);
    return home ? [home, this.initialRoute] : [this.initialRoute];
  }

  private hasUser(): boolean {
    return Boolean(this.store.selectors.getCurrentUser(this.store.getState()));
  }

  private isSignedIn(): boolean {
    return this.hasUser() && Boolean(this.app.getAPI().ombrixAPI.getAuthToken());
  }

  private async signInWithCookie() {
    if (!(await this.app.mayUseCookie())) return undefined;
    try {
      const session = await this.app.login({ withCookie: true }, { navigate: false });
      await this.app.getBrandingUpdateNotice(BRANDING_WAIT_MS);
      return session;
    } catch {
      // Having no session is no error: it ends on the sign-in page.
      return undefined;
    }
  }
}
