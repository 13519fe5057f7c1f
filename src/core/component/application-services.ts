import type { API } from '#/api/api';
import type { ConfigManager } from '#/core/config/config-manager';
import type { DocumentAccess } from '#/core/domain/component-access';
import type { Locale } from '#/locales/terms';
import type { ModalContext } from './modal-context';
import type { NavigationServices } from './navigation-services';
import type { ToastRequest } from './toasts';

export interface LogoutOptions {
  confirmation?: boolean;
  clearSessionData?: boolean;
  navigate?: boolean;
  loadPractice?: boolean;
}

export interface SideBarInfo {
  visitID?: string | number | null;
  patientID?: string | number | null;
}

/**
 * What components may ask of the `Application`: the answer of `getApp()`. Written by hand, because the application
 * is itself a component and its inferred type would be circular. Add a member here when a component needs one.
 */
export interface ApplicationServices extends ModalContext, DocumentAccess {
  _lastUserInteraction: number;
  getAPI(): API;
  getConfigManager(): ConfigManager;
  getNavigationService(): NavigationServices;
  getLocale(): Locale | null | undefined;
  getDeveloperSessionProp(path: string, fallback?: unknown): unknown;
  /** Returns a function that removes the toasts again. */
  pushToast(...toasts: ToastRequest[]): () => void;
  popToast(...toasts: (ToastRequest | string)[]): void;
  popAllToasts(): void;
  toggleSideBar(visible?: boolean, sticky?: boolean, info?: SideBarInfo): void;
  isSideBarOpen(): boolean;
  keepAliveHeartbeat(force: boolean): unknown;
  logout(options?: LogoutOptions): Promise<unknown>;
  /** Sends an error of a hook or a drawing to the error-report service. */
  reportError(error: unknown, info?: { componentStack?: string }): void;
}
