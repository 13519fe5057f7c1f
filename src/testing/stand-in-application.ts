/*
 * Builds the application object that components under test talk to. Requests for toasts, modals,
 * alerts and confirmations land in arrays that a test can read, and the functions that show them
 * return a way to take the entry out again. Store, configuration and API are real and belong to
 * one application, so tests with separate applications don't share these lists. Navigation and
 * many other services are mocks with fixed answers.
 */
import type { ReactElement } from 'react';
import type { AnalyticsEvent } from '#/api/analytics/analytics-event';
import { API } from '#/api/api';
import { ombrixRoutes } from '#/api/routes/routes';
import type { ApplicationServices } from '#/component/application-services';
import type { AlertOptions, ConfirmOptions, ModalCloser } from '#/component/modal-context';
import type { NavigationServices } from '#/component/navigation-services';
import { isFailureOf, type ToastRequest } from '#/component/toasts';
import { ConfigManager } from '#/core/config/config-manager';
import { TypedValues } from '#/navigation/typed-values';
import { DataStore } from '#/store/data-store';
import { createVideoServices } from './video-services';

/**
 * The returned function removes by identity: an object that was pushed twice disappears entirely
 * with one call.
 */
function show<Item>(list: Item[], ...items: Item[]): () => void {
  list.push(...items);
  return () => keep(list, (item) => !items.includes(item));
}

/**
 * A modal closer is awaited by its callers, hence the async wrapper around the plain removal.
 */
function open<Item>(list: Item[], item: Item): ModalCloser {
  const remove = show(list, item);
  return async () => remove();
}

/**
 * Changes the array in place, because tests and the returned application hold the same array. The
 * filter is evaluated before the splice empties the list: from [a, b, c], a test that rejects b
 * leaves [a, c].
 */
function keep<Item>(list: Item[], test: (item: Item) => boolean) {
  list.splice(0, list.length, ...list.filter(test));
}

/**
 * `satisfies` checks the shape but keeps the mock types, so a test can still read
 * `navigateTo.mock` or change its answer.
 */
function createNavigation() {
  return {
    navigateTo: jest.fn(async () => undefined),
    navigateNext: jest.fn(async () => undefined),
    navigateBack: jest.fn(async () => undefined),
    canNavigateBack: jest.fn(() => true),
    getCurrentFlow: () => undefined,
    getCurrentPage: () => undefined,
    getCurrentArea: () => undefined,
    getCurrentRoute: () => undefined,
    getLastRoute: (fallback) => fallback,
    getPageCaption: () => '',
    getFlowSteps: async () => [],
    canShowPage: jest.fn(() => true),
    pageHasSideMenu: () => true,
    hasRouteBeenVisited: () => false,
    forgetVisitPages: () => {},
    forgetPatientPages: () => {},
    typedValues: new TypedValues(),
  } satisfies NavigationServices;
}

/**
 * An application that draws nothing and keeps what components ask of it, for a test to look at. Its API is real but
 * for analytics: give a route its answer with `jest.spyOn(app.api.ombrixAPI, 'getUser').mockResolvedValue(…)`.
 */
export function createStandInApplication(store = new DataStore()) {
  // The health document calls take an object with `getStore`, not the store itself.
  const holder = { getStore: () => store };
  const configManager = new ConfigManager();
  const api = new API({ configManager });
  api.ombrixAPI.registerRoutes(ombrixRoutes);
  const navigation = createNavigation();
  const toasts: ToastRequest[] = [];
  const modals: ReactElement[] = [];
  const alerts: AlertOptions[] = [];
  const confirms: ConfirmOptions[] = [];
  const events: AnalyticsEvent[] = [];
  const errors: unknown[] = [];

  // Events sent straight to the API join those of `triggerAnalyticsEvent` in one list, and none
  // goes over the network.
  api.analyticsAPI.event = async (event) => {
    events.push(event);
    return [];
  };

  const services = {
    ...createVideoServices(store),
    _lastUserInteraction: 0,
    getAPI: () => api,
    getConfigManager: () => configManager,
    getNavigationService: () => navigation,
    getLocale: () => undefined,
    getDeveloperSessionProp: () => undefined,
    setDeveloperPageData: () => {},
    pushToast: (...requests) => show(toasts, ...requests),
    // A toast can be named by the object itself, by its id or by the key of its change; one match
    // is enough to remove it.
    popToast: (...gone) =>
      keep(toasts, (toast) => !gone.some((item) => [toast, toast.id, toast.change?.key].includes(item))),
    // Successes and toasts marked as a loss survive; the others go.
    popAllToasts: () => keep(toasts, (toast) => toast.type === 'success' || Boolean(toast.isLoss)),
    popFailure: (origin, orLoss) => keep(toasts, (toast) => !isFailureOf(toast, origin, orLoss)),
    // An error for which the API has no message still gives a toast, with an empty text.
    showToastError: (error) => show(toasts, { type: 'error', message: api.getErrorMessage(error) ?? '' }),
    triggerAnalyticsEvent: (event) => void events.push(event),
    pushModal: (modal) => open(modals, modal),
    popAllModals: () => keep(modals, () => false),
    showAlertModal: (options) => open(alerts, options),
    showConfirmModal: (options) => open(confirms, options),
    getHealthDocument: (record) => api.zemloxAPI.getPHIDocument(holder, record),
    // Without a record there is nothing to update, and the API isn't called.
    updateHealthDocument: async (record, changes, options) =>
      record ? api.zemloxAPI.updatePHIDocument(holder, record, changes, options) : undefined,
    toggleSideBar: jest.fn(),
    isSideBarOpen: jest.fn(() => false),
    selectSideBarTab: jest.fn(),
    toggleSideMenu: jest.fn(),
    loadVisitIntoSession: jest.fn<Promise<boolean>, Parameters<ApplicationServices['loadVisitIntoSession']>>(
      async () => true,
    ),
    requestVisit: jest.fn<ReturnType<ApplicationServices['requestVisit']>, []>(async () => undefined),
    keepAliveHeartbeat: jest.fn(),
    login: jest.fn(),
    hasUntriedSession: () => false,
    retrySession: jest.fn(),
    enterNewAccount: jest.fn(),
    enterAsGuest: jest.fn(),
    startQuickVisit: jest.fn(),
    // Waits for the work but drops its result; a rejection still reaches the caller.
    awaitAnswer: async (work) => {
      await work;
    },
    getCurrentPracticeHandle: jest.fn(),
    getPushChannel: jest.fn(),
    loadPractice: jest.fn(),
    getPracticeToJoin: () => store.selectors.getCurrentPractice(store.getState()),
    loadPracticeToJoin: jest.fn(),
    leavePractice: jest.fn(),
    focusNextComponent: jest.fn(),
    getConfig: () => configManager.getConfig(),
    setEnvironment: jest.fn(async (name?: string) => void configManager.configEnvironment(name ?? '')),
    // The additions are merged into one object before the call, and later ones win: `{ a: 1 }, {
    // a: 2 }` arrives as `{ a: 2 }`.
    updateAppConfig: (...additions) => configManager.replaceAdditions(Object.assign({}, ...additions)),
    getBrandingUpdateNotice: async () => {},
    updateBrowserNavigationStack: jest.fn(),
    logout: jest.fn(async () => {}),
    // Errors are kept rather than thrown here; `renderComponent` registers the application, and
    // the first one left over fails the test afterwards.
    reportError: (error) => void errors.push(error),
  } satisfies ApplicationServices;

  // The lists are added to the services object itself, so a method replaced on the application is
  // also the one that components call.
  return Object.assign(services, { store, api, navigation, toasts, modals, alerts, confirms, events, errors });
}

/**
 * Derived from the function, so a new list or mock becomes visible to tests without a second
 * declaration.
 */
export type StandInApplication = ReturnType<typeof createStandInApplication>;
