import type { JSHandle, Page } from '@playwright/test';
import type { API } from '#/api/api';
import type { DataStore } from '#/store/data-store';

export interface RunningApp {
  store: DataStore;
  API: API;
}

interface Fiber {
  return: Fiber | null;
  stateNode: { component?: Partial<RunningApp> } | null;
}

/** The `Application`, which publishes nothing of itself: React's tree leads up to it from the app's frame. */
export function findRunningApp(page: Page): Promise<JSHandle<RunningApp>> {
  return page.getByTestId('ombrixApp').evaluateHandle((frame) => {
    let fiber: Fiber | null = Object.entries(frame).find(([key]) => key.startsWith('__reactFiber$'))?.[1];
    for (; fiber; fiber = fiber.return) {
      const { store, API } = fiber.stateNode?.component ?? {};
      if (store && API) return { store, API };
    }
    throw new Error('The application was not found');
  });
}
