import type { ReactElement } from 'react';
import { getLoggableFacts } from '#/api/loggable-facts';
import type { ApplicationServices } from '#/component/application-services';
import type { RouteRequest } from '#/component/navigation-services';
import { type FlowName, nameMatches, type PageName } from '#/component/route-names';
import { SessionEndedError } from '#/core/session-ended-error';
import type { DataStore } from '#/store/data-store';
import { listFlowSteps } from './flow-steps';
import type { Direction, EntryArgs, FlowStep, RouteEntry, RouteInfo, RouteTitle } from './route-entry';
import { findRoute, getRoutes } from './route-registry';
import { findPageToShow, type Move } from './route-walk';
import { TypedValues } from './typed-values';

/** The route that is shown in the end; nothing when the page did not change. */
export type NavigationResult = Promise<RouteInfo | undefined>;

/** Keeps the history and finds the way from page to page. Of navigations that overlap, the latest wins. */
export abstract class NavigationService {
  static getRoutes = getRoutes;

  abstract readonly app: ApplicationServices;
  abstract readonly store: DataStore;
  /** The way back from the current page, oldest first: pages that were shown, and some that were passed over. */
  stack: RouteInfo[] = [];
  currentRoute: RouteInfo | null = null;
  readonly typedValues = new TypedValues();
  /** Where the current page will stand in the stack; `stackPush` adds after it. */
  private currentPlace = 0;
  private isCurrentForgotten = false;
  private moves = 0;
  private readonly scenes = new WeakMap<RouteInfo, ReactElement | undefined>();

  /** The route itself, or the one to go to in its place. */
  abstract admit(route: RouteInfo): NavigationResult;
  /** Runs once for each navigation, before the entry functions. */
  protected abstract beforeNavigation(): void;
  /** Announces the change and answers the final route; nothing where no page can be shown yet. */
  protected abstract changeRoute(route: RouteInfo, direction: Direction): RouteInfo | undefined;
  /** Puts the page on the screen, once the history is up to date. */
  protected abstract updateCurrentPage(route: RouteInfo): void;
  /** Where to go when the very first navigation leads nowhere, the best first. */
  protected abstract getFallbackRoutes(): RouteRequest[];

  async navigateTo(request: RouteRequest | null | undefined): NavigationResult {
    return request ? this.travel(this.findRouteInfo(request), 'forward') : undefined;
  }

  /** Goes to the current entry's `next`, with the options laid over it. */
  async navigateNext(options?: RouteRequest): NavigationResult {
    const left = this.currentRoute;
    const next = left && this.getNext(left);
    const shown = await this.navigateTo(next && { ...next, ...options });
    if (shown && shown.stay !== left?.stay) this.typedValues.forgetPage(left?.stay);
    return shown;
  }

  async navigateBack(options?: RouteRequest): NavigationResult {
    const earlier = [...this.stack];
    const previous = earlier.pop();
    return previous && this.travel({ ...previous, toast: options?.toast }, 'back', earlier);
  }

  canNavigateBack(): boolean {
    return this.stack.length > 0;
  }

  /** Whether the flow has this page, for a link that several flows share. */
  canShowPage(request: RouteRequest): boolean {
    return Boolean(this.getRouteInfo(request)?.createPage);
  }

  /** The registered entry together with what the request asks; nothing for a route that nobody registered. */
  getRouteInfo({
    flow = this.getCurrentFlow(),
    page,
    props,
    force,
    reset,
    toast,
    urlParams,
  }: RouteRequest): RouteInfo | undefined {
    const entry = flow && findRoute(flow, page);
    return entry && { ...entry, props: { ...entry.props, ...props }, force, reset, toast, urlParams };
  }

  /** As `getRouteInfo`, for a route that ought to exist. */
  findRouteInfo(request: RouteRequest): RouteInfo | undefined {
    const route = this.getRouteInfo(request);
    if (!route)
      console.error(`No route is registered for ${request.flow ?? this.getCurrentFlow()}/${request.page ?? ''}`);
    return route;
  }

  getFirstRouteOfFlow(flow: FlowName): RouteEntry | undefined {
    return findRoute(flow);
  }

  getNext(from: RouteRequest): RouteRequest | undefined {
    const entry = this.getRouteInfo(from);
    const next = typeof entry?.next === 'function' ? entry.next(this.getEntryArgs('forward')) : entry?.next;
    return next ? { ...next, flow: next.flow ?? entry?.flow } : undefined;
  }

  getCurrentRoute(): RouteInfo | undefined {
    return this.currentRoute ?? undefined;
  }

  getCurrentFlow(): FlowName | undefined {
    return this.currentRoute?.flow;
  }

  getCurrentPage(): PageName | undefined {
    return this.currentRoute?.page;
  }

  getCurrentArea(): string | undefined {
    return this.currentRoute?.area;
  }

  /** The page that was shown before the current one. */
  getLastRoute(fallback: RouteRequest): RouteRequest {
    return this.stack.filter(({ isPassedOver }) => !isPassedOver).at(-1) ?? fallback;
  }

  /** Whether the page is shown, or was since the history began. */
  hasRouteBeenVisited({ flow, page }: { flow: FlowName; page: PageName | RegExp }): boolean {
    return [...this.stack, this.currentRoute].some(
      (route) => route?.flow === flow && nameMatches(route.page, page) && !route.isPassedOver,
    );
  }

  /** Puts a page on the history without showing it, so that going back from the next page leads there. */
  stackPush(request: RouteRequest): void {
    const route = this.findRouteInfo(request);
    if (route) this.stack = [...this.stack, toHistoryEntry(route)];
  }

  /** The page that is shown stays, but is forgotten too when it is left. */
  resetHistory(): void {
    this.stack = [];
    this.currentPlace = 0;
    this.isCurrentForgotten = true;
    this.typedValues.forgetAll();
  }

  /** Call before a session ends that has run out: the function keeps what was typed for the person's next sign-in. */
  holdTypedValues(): () => void {
    return this.typedValues.holdForSignIn([...this.stack, ...(this.currentRoute ? [this.currentRoute] : [])]);
  }

  /** Takes pages out of the history. One that is shown stays, and is forgotten when it is left. */
  forgetPages(isObsolete: (route: RouteInfo) => boolean): void {
    const current = this.currentRoute;
    if (current && isObsolete(current)) this.isCurrentForgotten = true;
    const kept = this.stack.filter((route) => !isObsolete(route));
    // Pages of one kind may have become neighbours, and a step between them would show no change.
    this.stack = kept.filter(({ id }, index) => id !== (kept[index + 1] ?? current)?.id);
    this.currentPlace = this.stack.length;
  }

  resetState(): void {
    this.resetHistory();
    this.currentRoute = null;
    this.moves++;
  }

  getPageCaption(request: RouteRequest): RouteTitle {
    const title = this.getRouteInfo(request)?.title;
    return (typeof title === 'function' ? title(this.getEntryArgs('forward')) : title) ?? '';
  }

  pageHasSideMenu({ hasSideMenu, authorizationRequired = true }: RouteEntry): boolean {
    return hasSideMenu ?? authorizationRequired === true;
  }

  async getFlowSteps(request: RouteRequest = { page: this.getCurrentPage() }): Promise<FlowStep[]> {
    const route = this.getRouteInfo(request);
    return route ? listFlowSteps(route, this.getEntryArgs('forward')) : [];
  }

  /** The page element for the navigator: the same one for the same route, so that the page is not drawn anew. */
  getNavigationScene(route: RouteInfo | null | undefined): ReactElement | undefined {
    if (!route) return undefined;
    if (!this.scenes.has(route)) {
      const props = { ...route.props, routeInfo: route, pageID: route.id, id: route.id };
      this.scenes.set(route, route.createPage?.(props, `${route.id}#${route.stay}`));
    }
    return this.scenes.get(route);
  }

  getEntryArgs(direction: Direction): EntryArgs {
    const { app, store } = this;
    const { selectors, resolve } = store;
    return { direction, state: store.getState(), selectors, store, resolve, app, navigationService: this };
  }

  private async travel(start: RouteInfo | undefined, direction: Direction, earlier?: RouteInfo[]): NavigationResult {
    if (!start && this.currentRoute) return undefined;
    const number = ++this.moves;
    const move: Move = { direction, earlier, passedOver: [], isOvertaken: () => number !== this.moves };
    try {
      return (await this.enter(start, move)) ?? (await this.ensureSomePage(move));
    } catch (error) {
      await this.ensureSomePage(move);
      if (error instanceof SessionEndedError) return undefined;
      logFailure(error);
      throw error;
    }
  }

  private async enter(start: RouteInfo | undefined, move: Move): NavigationResult {
    const admitted = start && (await this.admit(start));
    if (!admitted || move.isOvertaken()) return undefined;
    this.beforeNavigation();
    const leaving = this.currentRoute;
    if (leaving?.id !== admitted.id) await leaving?.beforeNavigateFrom?.(this.getEntryArgs(move.direction));
    const target = await findPageToShow(this, admitted, move);
    return target && !move.isOvertaken() ? this.arrive(target, move) : undefined;
  }

  private arrive(target: RouteInfo, { direction, earlier, passedOver }: Move): RouteInfo | undefined {
    const left = this.currentRoute;
    // After a change of person the page starts afresh, or it would keep what it had loaded for the former one.
    const isSamePage = left?.id === target.id && !this.isCurrentForgotten;
    const route = this.changeRoute(
      { ...target, isPassedOver: undefined, stay: isSamePage ? left.stay : this.moves },
      direction,
    );
    if (!route) return undefined;
    const before = route.reset ? [] : this.stack.slice(0, this.currentPlace);
    const pushed = this.stack.slice(this.currentPlace);
    if (left && !route.reset && !isSamePage && !this.isCurrentForgotten) before.push(toHistoryEntry(left));
    const unseen = passedOver.filter(({ flow }) => flow === route.flow && (route.reset || !isSamePage));
    const added = unseen.map((page) => ({ ...toHistoryEntry(page), isPassedOver: true }));
    // On the way, an entry function may have taken pages out.
    const remaining = earlier?.filter((page) => this.stack.includes(page));
    const history = remaining && !route.reset ? remaining : [...before, ...pushed, ...added];
    this.stack = history.at(-1)?.id === route.id ? history.slice(0, -1) : history;
    this.currentPlace = this.stack.length;
    this.isCurrentForgotten = false;
    this.currentRoute = route;
    if (!isSamePage) this.typedValues.enterPage(route, target.stay);
    this.typedValues.keepPages([...this.stack, route]);
    this.updateCurrentPage(route);
    return route;
  }

  /** Until there is a first page the person sees only a spinner. */
  private async ensureSomePage(move: Move): NavigationResult {
    if (this.currentRoute) return undefined;
    for (const request of this.getFallbackRoutes()) {
      if (move.isOvertaken()) break;
      const route = await this.enter(this.findRouteInfo(request), move).catch(logFailure);
      if (route) return route;
    }
    return undefined;
  }
}

function logFailure(error: unknown): undefined {
  console.error('A navigation failed', getLoggableFacts(error));
}

/** Less what was meant for one arrival alone. */
function toHistoryEntry({ reset, toast, urlParams, finalizePromise, ...route }: RouteInfo): RouteInfo {
  return route;
}
