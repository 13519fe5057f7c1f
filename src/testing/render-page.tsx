/*
 * Runs real page navigation in a test, with a plain list in place of the application's own display
 * of routes. The service hands a route to the host's `showRoute`, which appends it to `shown` and
 * wakes the listeners; the screen, subscribed to them, then draws the scene of the last entry in a
 * Navigator. The first navigation comes after the first drawing, so the Navigator starts out
 * waiting.
 */
import { act } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';
import type { RouteRequest } from '#/component/navigation-services';
import { AppNavigationService, type NavigationHost } from '#/navigation/app-navigation-service';
import type { RouteInfo } from '#/navigation/route-entry';
import { Navigator, type NavigatorProps } from '#/ui/frame/navigator/navigator';
import { type RenderOptions, renderComponent, STORE_NOTICE_MS } from './render';
import { createStandInApplication, type StandInApplication } from './stand-in-application';

/** Gives a stand-in application the real navigation service. Nobody has a session cookie. */
export function createNavigation(app: StandInApplication = createStandInApplication()) {
  const listeners = new Set<() => void>();
  const shown: RouteInfo[] = [];
  const host = Object.assign(app, {
    getNavigator: (): object | undefined => ({}),
    login: jest.fn<ReturnType<NavigationHost['login']>, []>(() => Promise.reject(new Error('No session'))),
    mayUseCookie: async () => true,
    loadLaterCode: async () => {},
    // The push comes before the notices because a listener reads the last entry of `shown` as soon
    // as it is called.
    showRoute(route) {
      shown.push(route);
      for (const listener of listeners) listener();
    },
  } satisfies Partial<NavigationHost>);
  const service = new AppNavigationService(host, app.store);
  // Components that ask the application now get the real service, while `app.navigation` still
  // holds the mocks.
  Object.assign(app, { getNavigationService: () => service });

  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };
  return { app: host, service, shown, subscribe };
}

export interface PageRenderOptions extends RenderOptions {
  /** Pages change without a slide unless a `duration` is given. */
  navigator?: NavigatorProps;
}

/** Opens a registered page, with its header bar and its routes, as for somebody whose session is in order. */
export async function renderPage(route: RouteRequest, options: PageRenderOptions = {}) {
  const { app, service, shown, subscribe } = createNavigation(options.app);
  // Answers with the asked route itself, so it must be in place before the first `navigateTo`
  // below.
  service.admit = async (asked) => asked;

  function Screen() {
    const current = useSyncExternalStore(subscribe, () => shown.at(-1));
    return (
      <Navigator duration={0} waiting={!current} {...options.navigator}>
        {service.getNavigationScene(current)}
      </Navigator>
    );
  }

  const view = renderComponent(<Screen />, { ...options, app });
  const navigateTo = (request: RouteRequest) =>
    act(async () => {
      const arrived = await service.navigateTo(request);
      // Fake time stands still by itself, so the store's notice delay is passed by hand before the
      // wait for the page to finish.
      if ('clock' in setTimeout) jest.advanceTimersByTime(STORE_NOTICE_MS);
      await arrived?.finalizePromise;
    });
  await navigateTo(route);
  return { ...view, service, navigateTo };
}
