import type { ReactElement } from 'react';
import type { View } from 'react-native';
import type { IntentParams } from '#/core/records/ui';
import type { AppNavigationService } from '#/navigation/app-navigation-service';
import type { RouteInfo, SceneElementProps } from '#/navigation/route-entry';
import type { FlowName, PageName } from './route-names';
import type { ToastRequest } from './toasts';

export type { FlowName, PageName };

/** Where to go, and how. */
export interface RouteRequest {
  /** The current flow unless given. */
  flow?: FlowName;
  /** The flow's first page unless given. */
  page?: PageName;
  /** Further properties for the page. */
  props?: object;
  /** Skips the session check, and tells the page's entry functions that nothing but this page will do. */
  force?: boolean;
  /** Starts a new history. */
  reset?: boolean;
  /** Shown on arrival. */
  toast?: ToastRequest;
  /** Become the store's intent parameters on arrival. */
  urlParams?: IntentParams;
}

/** What components may ask of the navigation service. Name a member here when a component needs one. */
export type NavigationServices = Pick<
  AppNavigationService,
  | 'navigateTo'
  | 'navigateNext'
  | 'navigateBack'
  | 'canNavigateBack'
  | 'canShowPage'
  | 'getCurrentRoute'
  | 'getCurrentFlow'
  | 'getCurrentPage'
  | 'getCurrentArea'
  | 'getLastRoute'
  | 'getPageCaption'
  | 'pageHasSideMenu'
  | 'getFlowSteps'
  | 'hasRouteBeenVisited'
  | 'forgetVisitPages'
  | 'forgetPatientPages'
  | 'typedValues'
>;

export interface CurrentScene {
  pageProps: SceneElementProps;
  route: RouteInfo | undefined;
  element: ReactElement;
}

export interface HeaderSource {
  props: { routeInfo?: RouteInfo };
  renderPageHeaderBar(): ReactElement | null;
}

/** What components may ask of the `Navigator` above them. */
export interface NavigatorServices {
  currentScene: CurrentScene | undefined;
  /** A page calls this after each drawing; only the current page is heard. */
  updateHeaderBar(page: HeaderSource): void;
  /** Asks the current page as its header bar's link does: false keeps the page. */
  mayGoBack(): boolean;
  /** Scrolls the current page. */
  scrollToPosition(x: number, y: number, animated?: boolean): void;
  /** Scrolls the current page as far as it takes to show the view. */
  scrollToView(view: View): void;
  /** Asked only for components that have drawn before. When the freeze ends, call `releaseFrozenUpdates`. */
  stateUpdatesAreFrozen(component: { props: { noNavigatorStateFreezes?: boolean } }): boolean;
}
