import type { ReactElement } from 'react';
import type { ToastRequest } from './toasts';

export type FlowName = string;
export type PageName = string;

/** Where to go, and how. */
export interface RouteRequest {
  flow?: FlowName;
  page?: PageName;
  props?: object;
  force?: boolean;
  reset?: boolean;
  toast?: ToastRequest;
}

/** What components may ask of the navigation service. Add a member here when a component needs one. */
export interface NavigationServices {
  navigateTo(route: RouteRequest): Promise<unknown>;
  navigateNext(options?: RouteRequest): Promise<unknown>;
  navigateBack(options?: RouteRequest): Promise<unknown>;
  canNavigateBack(): boolean;
  getCurrentFlow(): FlowName | undefined;
  getCurrentPage(): PageName | undefined;
  getCurrentArea(): string | undefined;
}

export interface CurrentScene {
  pageProps: object;
  route: RouteRequest | undefined;
  element: ReactElement;
}

/** What components may ask of the `Navigator` above them. */
export interface NavigatorServices {
  currentScene: CurrentScene | undefined;
  /** Asked only for components that have drawn before. When the freeze ends, call `releaseFrozenUpdates`. */
  stateUpdatesAreFrozen(component: { props: { noNavigatorStateFreezes?: boolean } }): boolean;
}
