import { act, render } from '@testing-library/react-native';
import type { ReactElement, ReactNode } from 'react';
import type { ComponentContext } from '#/component/component-context';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import type { DataStore, StorePatch } from '#/store/data-store';
import { createStandInApplication, type StandInApplication } from './stand-in-application';

export interface RenderOptions {
  /** Put into the store before the first drawing. */
  state?: StorePatch;
  /** Made beforehand, where its store or its routes must be ready when the component mounts. */
  app?: StandInApplication;
  /** Further entries, such as a `page`. */
  context?: ComponentContext;
}

export const STORE_NOTICE_MS = 5;
const applications: StandInApplication[] = [];

// The framework survives a failing hook or drawing, so the test would too. One that expects it empties `app.errors`.
afterEach(() => {
  const [error] = applications.splice(0).flatMap((app) => app.errors);
  if (error) throw error;
});

/** Draws an element with a real store, theme and terms, under a stand-in application. */
export function renderComponent(element: ReactElement, options: RenderOptions = {}) {
  const { app = createStandInApplication() } = options;
  const { store } = app;
  const theme = new Theme();
  const context: ComponentContext = { store, theme, application: app, modalContext: app, ...options.context };
  applications.push(app);
  if (options.state) withoutNotice(store, options.state);

  const wrapper = ({ children }: { children: ReactNode }) => <QVContext value={context}>{children}</QVContext>;

  /** Changes the store and waits until the components have been told. Works with real and with fake timers. */
  const updateStore = (patch: StorePatch) =>
    act(async () => {
      const told = store.multiDispatchUpdate(patch);
      if ('clock' in setTimeout) jest.advanceTimersByTime(STORE_NOTICE_MS);
      await told;
    });

  return { ...render(element, { wrapper }), app, store, theme, updateStore };
}

/** Lets the notice pass now; later it would redraw in the middle of the test. */
function withoutNotice(store: DataStore, patch: StorePatch) {
  const wasFake = 'clock' in setTimeout;
  if (!wasFake) jest.useFakeTimers();
  void store.multiDispatchUpdate(patch);
  jest.advanceTimersByTime(STORE_NOTICE_MS);
  if (!wasFake) jest.useRealTimers();
}
