import type { AnalyticsEvent } from '#/api/analytics/analytics-event';
import type { API } from '#/api/api';
import type { SignInResult } from '#/api/routes/session-routes';
import type { Config, ConfigAdditions, ConfigManager } from '#/core/config/config-manager';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import type { IntentParams } from '#/core/records/ui';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import type { Locale } from '#/locales/terms';
import type { DocumentAccess } from './component-access';
import type { FocusableComponent } from './focusable';
import type { VisitLoadOptions } from './load-visit';
import type { ModalContext } from './modal-context';
import type { NavigationServices, RouteRequest } from './navigation-services';
import type { ToastOrigin, ToastRequest } from './toasts';
import type { VideoServices } from './video-services';

/** A password, a session token, or `withCookie` for the session that the server's cookie names. */
export interface LoginRequest {
  email?: string | null;
  password?: string | null;
  consent?: object | null;
  sessionToken?: string | null;
  withCookie?: boolean;
}

export interface LoginOptions {
  navigate?: boolean;
  /** Asked before an answer or a failure takes effect. False where the person has gone on without it. */
  isAwaited?: () => boolean;
}

export interface LoginResult {
  response: SignInResult | 'locked';
  /** None for somebody whose role has no pages on the phone. */
  nextRoute: RouteRequest | undefined;
}

/** Somebody without an account, who joins one quick visit. */
export interface GuestSession {
  token: string;
  /** The push channel on which they hear how things stand. */
  channel: string | undefined;
  user: UserRecord;
}

export interface LogoutOptions {
  confirmation?: boolean;
  clearSessionData?: boolean;
  navigate?: boolean;
  loadPractice?: boolean;
}

export interface FocusRequest {
  event?: { preventDefault?(): void };
  reverseOrder?: boolean;
  focussedComponent?: FocusableComponent;
  /** Unless given: the focussed component's context, else every component. */
  components?: readonly FocusableComponent[];
}

/** A channel that the push client has joined. */
export interface PushChannelSender {
  /** Tells the others on it. */
  trigger(eventName: string, data: object): unknown;
}

export interface SideBarInfo {
  visitID?: string | number | null;
  patientID?: string | number | null;
}

/**
 * What components may ask of the `Application`: the answer of `getApp()`. Written by hand, because the application
 * is itself a component and its inferred type would be circular. Add a member here when a component needs one.
 */
export interface ApplicationServices extends VideoServices, ModalContext, DocumentAccess {
  _lastUserInteraction: number;
  getAPI(): API;
  getConfigManager(): ConfigManager;
  getNavigationService(): NavigationServices;
  getLocale(): Locale | null | undefined;
  getDeveloperSessionProp(path: string, fallback?: unknown): unknown;
  /** Notes a value that `getDeveloperSessionProp` then answers under `pageData`. */
  setDeveloperPageData(path: string, value: unknown): void;
  /** Returns a function that removes the toasts again. */
  pushToast(...toasts: ToastRequest[]): () => void;
  /** A text is a toast's id, or the subject of the failed change that it tells of. */
  popToast(...toasts: (ToastRequest | string)[]): void;
  popAllToasts(): void;
  /**
   * Removes what an earlier run of the action, or the component before its first action, had to complain of; with `orLoss`
   * also on another page.
   */
  popFailure(origin: ToastOrigin, orLoss?: boolean): void;
  triggerAnalyticsEvent(event: AnalyticsEvent): void;
  showToastError(error: unknown): () => void;
  toggleSideBar(visible?: boolean, sticky?: boolean, info?: SideBarInfo): void;
  isSideBarOpen(): boolean;
  /** Shows that page of the side bar, if it has it just now. */
  selectSideBarTab(tabID: string): void;
  toggleSideMenu(visible?: boolean, sticky?: boolean): void;
  loadVisitIntoSession(visit: VisitRecord, options?: VisitLoadOptions): Promise<boolean>;
  /** Resumes an unfinished visit request, of the family or of one patient, if there is one. */
  requestVisit(patientID?: ID): Promise<{ nextRoute: RouteRequest } | undefined>;
  keepAliveHeartbeat(force: boolean, user?: UserRecord): unknown;
  login(request: LoginRequest, options?: LoginOptions): Promise<LoginResult>;
  /** Whether the device holds a session about which the server could not be asked yet. */
  hasUntriedSession(): boolean;
  /** Asks about it again, and goes on as at the start. */
  retrySession(): Promise<void>;
  /** Opens the session that a sign-up answered, and goes on as after a sign-in. */
  enterNewAccount(answer: SignInResult): Promise<void>;
  /** Signs a quick visit's guest in. Of whoever was signed in, nothing stays but the visit that the link opened. */
  enterAsGuest(guest: GuestSession): Promise<void>;
  /** Leads to the page where a guest joins the quick visit of a link. */
  startQuickVisit(quickVisitID: string): Promise<void>;
  /** For a press: ends with the work, or tells that the server stays silent, so that the person can press again. */
  awaitAnswer(work: Promise<unknown>): Promise<void>;
  /** That of the practice which the app is bound to, if it is. */
  getCurrentPracticeHandle(): string | undefined;
  /** Makes the practice the current one. Never fails; in a developer's build, toasts can tell how it went. */
  loadPractice(handle?: string, showToasts?: boolean): Promise<void>;
  /** The practice with which somebody new opens their account, on whosever phone. None until it is loaded. */
  getPracticeToJoin(): PracticeRecord | undefined;
  /** Never fails either. */
  loadPracticeToJoin(): Promise<void>;
  /** Back to the practice that the app is at home in, for whoever declines to join the one that a link has led to. */
  leavePractice(): Promise<void>;
  /** Nothing while the channel isn't joined. */
  getPushChannel(name: string): PushChannelSender | undefined;
  focusNextComponent(request: FocusRequest): void;
  getConfig(): Config;
  /** Ends the session first when the name is another environment's. An unknown name is refused. */
  setEnvironment(name: string | undefined): Promise<void>;
  updateAppConfig(...additions: ConfigAdditions[]): void;
  /** Settles after the next rebuild of the theme, at the latest after the timeout. */
  getBrandingUpdateNotice(timeout?: number): Promise<void>;
  /** Merges the parameters into the store's intent parameters. */
  updateBrowserNavigationStack(route: RouteRequest | undefined, params?: IntentParams): void;
  logout(options?: LogoutOptions): Promise<unknown>;
  /** Sends an error of a hook or a drawing to the error-report service. */
  reportError(error: unknown, info?: { componentStack?: string }): void;
}
