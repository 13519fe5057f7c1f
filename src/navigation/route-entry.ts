import type { ReactElement } from 'react';
import type { ApplicationServices } from '#/component/application-services';
import type { TermReference } from '#/component/client-text';
import type { RouteRequest } from '#/component/navigation-services';
import type { FlowName, PageName } from '#/component/route-names';
import type { IconName } from '#/core/icons/icon-map';
import type { TextTermKey } from '#/locales/terms';
import type { DataStore, Selectors, StoreState } from '#/store/data-store';
import type { PageAudience, PageSubject } from './entry-rules';
import type { NavigationService } from './navigation-service';

export type Direction = 'forward' | 'back';

/** What `willMount` answers to pass over its page. */
export const NEXT_ROUTE = 'NEXT_ROUTE';

/** What the functions of a route entry are given. */
export interface EntryArgs {
  direction: Direction;
  /** As it was when the function was called: after an `await`, ask the store again. */
  state: StoreState;
  selectors: Selectors;
  store: DataStore;
  resolve: DataStore['resolve'];
  app: ApplicationServices;
  navigationService: NavigationService;
  /** The page itself was asked for, as by an edit button, so it must not pass itself over. */
  force?: boolean;
}

export interface WillMountArgs extends EntryArgs {
  NEXT_ROUTE: typeof NEXT_ROUTE;
  /** True once the person has gone elsewhere, so that the answer no longer counts. */
  isOvertaken(): boolean;
}

/** Nothing or true enters the page, false abandons the navigation, a route is entered instead. */
export type WillMountAnswer = RouteRequest | typeof NEXT_ROUTE | boolean | null | undefined | void;

export type RouteTest = (args: EntryArgs) => boolean | Promise<boolean>;
export type RouteTitle = string | TermReference;

export interface SideMenuItem {
  order: number;
  icon: IconName;
  /** The entry's title unless given. */
  title?: RouteTitle;
}

export interface SideMenuItemArgs extends Pick<EntryArgs, 'state' | 'selectors' | 'resolve'> {
  isPatient: boolean;
  /** Tests the flow of the page that is shown. */
  isFlow(flow: FlowName | RegExp): boolean;
}

/** How a page takes part in one flow. */
export interface NavigationObject {
  /** Where analytics events place the page. */
  area?: string;
  /** What the header bar and the browser's window call the page. A page without one has no header bar. */
  title?: RouteTitle | ((args: EntryArgs) => RouteTitle);
  icon?: IconName;
  /** The page that a route enters when it names only the flow. */
  firstInFlow?: boolean;
  next?: RouteRequest | ((args: EntryArgs) => RouteRequest | false | null | undefined);
  /** While visible, the step's caption stands in the header bar in place of the title. */
  step?: { caption: TextTermKey; visible?: boolean | RouteTest };
  steps?: false;
  /** Unless given, pages that need a session have the menu. */
  hasSideMenu?: boolean;
  sideMenuItem?: SideMenuItem | false | ((args: SideMenuItemArgs) => SideMenuItem | false | null | undefined);
  /** Who may open the page: everybody unless given. Others go to their own home. */
  openTo?: PageAudience;
  /**
   * What of the session the page draws: its visit, the request for one, or the patient whom staff look at. Without it
   * the page is not entered, and when another visit is loaded the page leaves the history.
   */
  about?: PageSubject;
  /** Runs first of the entry's own functions, before the page is entered. */
  willMount?: (args: WillMountArgs) => WillMountAnswer | Promise<WillMountAnswer>;
  /** False passes over the page in the direction of travel. Going back asks pages passed over on the way forward too. */
  shouldMount?: RouteTest;
  beforeNavigateFrom?: (args: EntryArgs) => unknown;
  /** Runs when the page has slid in, and again when it has slid out. */
  afterNavigate?: (route: RouteInfo, hasLeft: boolean) => unknown;
  /** False: open to all. "auth": a sign-in page, which somebody with a session cookie passes by. */
  authorizationRequired?: boolean | 'auth';
  props?: object;
}

/** What the navigation service gives every page. */
export interface SceneElementProps {
  routeInfo: RouteInfo;
  /** The route's id. */
  pageID: string;
  id: string;
  /** The page fills the screen and does its own scrolling. */
  disableSceneScrolling?: boolean;
}

export interface RouteEntry extends NavigationObject {
  flow: FlowName;
  page: PageName;
  /** "Page/<flow>/<page>" */
  id: string;
  /** Absent for a route whose `willMount` always leads elsewhere. */
  createPage?: (props: SceneElementProps, key: string) => ReactElement;
}

/** A route entry together with what one navigation asked for. */
export interface RouteInfo extends RouteEntry, Omit<RouteRequest, 'flow' | 'page'> {
  /** Tells one stay on a page from the next, so that a page entered anew starts afresh. */
  stay?: number;
  /** On a page in the history: it was not shown, but going back may show it. */
  isPassedOver?: boolean;
  /** On the application's current route: the change went back. */
  right?: boolean;
  /** On the current route: settles when the store's subscribers know of it. */
  finalizePromise?: Promise<unknown>;
}

export interface FlowStep {
  caption: TextTermKey;
  number: number;
  active: boolean;
  complete: boolean;
  icon?: IconName;
}
