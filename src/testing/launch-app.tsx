import { act, render, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import { Text } from 'react-native';
import { Application } from '#/application/application';
import type { ApplicationProps } from '#/application/application-props';
// Now, or the real pages would take the place of the stand-ins later.
import '#/application/pages/pages';
import type { FlowName, PageName } from '#/component/route-names';
import type { InstanceOf } from '#/framework/component/types';
import type { NavigationObject, SceneElementProps } from '#/navigation/route-entry';
import { findRoute, registerRoute } from '#/navigation/route-registry';
import { device } from '#/phone/device/device';
import { type ErrorNotice, errorReports } from '#/phone/device/error-reports';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { files } from '#/phone/files/files';
import { push } from '#/phone/network/push';
import type { PushClient } from '#/phone/network/push-client';

export type RunningApp = InstanceOf<typeof Application>;

afterEach(() => Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', true));

/** Puts a page that shows only "flow/page" in the place of a real one. */
export function standInPage(flow: FlowName, page: PageName, navigation: NavigationObject = {}): void {
  const realFirst = navigation.firstInFlow && findRoute(flow);
  if (realFirst) registerRoute({ ...realFirst, firstInFlow: false });
  // The navigator reads the route from a page's properties.
  const Page = (_props: SceneElementProps) => <Text>{`${flow}/${page}`}</Text>;
  registerRoute({ ...navigation, flow, page, createPage: (props, key) => <Page key={key} {...props} /> });
}

/** A push client without a socket: the test says when it is connected. */
function createPushClient() {
  const channels = new Map<string, { name: string; bind(): void; unbind(): void }>();
  const listeners: (() => void)[] = [];
  const connection = {
    state: 'connecting',
    bind: (event: string, listener: () => void) => event === 'connected' && listeners.push(listener),
  };
  return {
    connection,
    channel: (name: string) => channels.get(name),
    allChannels: () => [...channels.values()],
    subscribe: (name: string) => channels.set(name, { name, bind() {}, unbind() {} }).get(name),
    unsubscribe: (name: string) => channels.delete(name),
    disconnect: jest.fn(),
    getChannelNames: () => [...channels.keys()].sort(),
    connect() {
      connection.state = 'connected';
      for (const listener of listeners) listener();
    },
  };
}

/** Quiets what a running app would ask of a real phone, and keeps it for the test to look at. */
export function standInForThePhone() {
  const notices: ErrorNotice[] = [];
  const pushClient = createPushClient();
  const clearCache = jest.fn(async () => {});
  replaceFacility(platform, { isDebugMode: () => false });
  replaceFacility(device, { getUniqueID: async () => 'device-1' });
  replaceFacility(files, { clearCache });
  replaceFacility(push, { createClient: () => pushClient as unknown as PushClient });
  replaceFacility(errorReports, { send: async (_service, notice) => void notices.push(notice) });
  // A running app redraws on timers and answers of its own, which no `act` can surround.
  Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', false);
  return { notices, pushClient, clearCache };
}

/** Starts the real `Application` and waits for its first page. Needs `usePracticePlatform` or another server. */
export async function launchApp(props: ApplicationProps = {}) {
  const phone = standInForThePhone();
  const reference = createRef<RunningApp>();
  const view = render(<Application ref={reference} {...props} />);
  const app = reference.current;
  if (!app) throw new Error('The application did not mount');
  // Nothing is sent: a batch's timer would outlive the test.
  app.API.analyticsAPI.event = async () => [];

  await waitFor(() => expect(app.getState('currentRoute')).toBeTruthy(), { interval: 5, timeout: 10_000 });
  await act(async () => app.store.finalizeDispatch());
  return { ...view, ...phone, app };
}
