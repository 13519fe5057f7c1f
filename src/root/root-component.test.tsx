import { render, screen } from '@testing-library/react-native';
import { ZemloxAPIEngine } from '#/api/vault/zemlox-api-engine';
import { STORED_KEYS } from '#/core/stored-keys';
import { appState } from '#/phone/device/app-state';
import { updates } from '#/phone/device/updates';
import { replaceFacility } from '#/phone/facility';
import { incomingLinks } from '#/phone/links/incoming-links';
import { fonts } from '#/phone/screen/fonts';
import { splash } from '#/phone/screen/splash';
import { secureStorage } from '#/phone/storage/secure-storage';
import { storage } from '#/phone/storage/storage';
import { pass } from '#/testing/fake-time';
import { standInForThePhone, standInPage } from '#/testing/launch-app';
import { scriptServer } from '#/testing/scripted-server';
import { parseBrandingRecord } from './branding-record';
import { RootComponent } from './root-component';

standInPage('auth', 'LoginPage', { authorizationRequired: 'auth' });

const broken = () => Promise.reject(new Error('broken'));

beforeEach(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  standInForThePhone();
  scriptServer({});
  replaceFacility(splash, { hide: jest.fn() });
  replaceFacility(fonts, { loadFonts: async () => {} });
  replaceFacility(incomingLinks, { getInitialLink: async () => null });
  jest.useFakeTimers();
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test.each([
  ['the fonts fail', () => replaceFacility(fonts, { loadFonts: broken })],
  [
    'the device store is unreadable',
    () => [storage, secureStorage].map((store) => replaceFacility(store, { getItem: broken })),
  ],
  ['the update check fails', () => replaceFacility(updates, { isEnabled: () => true, isNewerBundlePublished: broken })],
  [
    'the update check hangs',
    () => replaceFacility(updates, { isEnabled: () => true, isNewerBundlePublished: () => new Promise(() => {}) }),
  ],
  [
    'a bundle is refused',
    () =>
      replaceFacility(updates, {
        isEnabled: () => true,
        isNewerBundlePublished: async () => true,
        installAndRestart: broken,
      }),
  ],
])('the app starts although %s', async (_case, prepare) => {
  prepare();
  render(<RootComponent />);
  await pass(5000);
  expect(await screen.findByText('auth/LoginPage')).toBeTruthy();
  expect(splash.hide).toHaveBeenCalled();
});

test("while the chosen environment's bundle downloads, the hearts beat with ever new captions", async () => {
  await storage.setItem(STORED_KEYS.environmentOverride, 'staging');
  const isNewerBundlePublished = jest.fn(async () => true);
  replaceFacility(updates, {
    isEnabled: () => true,
    isNewerBundlePublished,
    installAndRestart: () => new Promise(() => {}),
  });
  render(<RootComponent />);
  await pass(0);
  expect(isNewerBundlePublished).toHaveBeenCalledWith('staging');

  const captions: string[] = [];
  for (let tick = 0; tick < 2000 && captions.length < 6; tick++) {
    const caption = String(screen.getByText(/[a-z]{2}/).props.children);
    if (caption !== captions.at(-1)) captions.push(caption);
    await pass(16);
  }
  expect(new Set(captions).size).toBe(6);
});

test.each([
  ['{"VERSION":2,"logo":"a"}', { VERSION: 2, logo: 'a', SILHOUETTE_LOGO: 'a' }],
  ['{"logo":"a"}', { logo: 'a', silhouetteLogo: 'a' }],
  ['null', {}],
  ['{broken', {}],
])('the branding record %s', (text, record) => {
  expect(parseBrandingRecord(text)).toEqual(record);
});

test('unwritten changes are written whenever the app leaves the front or comes back', async () => {
  const write = jest.spyOn(ZemloxAPIEngine.prototype, 'writeUnwrittenChanges');
  const listeners: ((isActive: boolean) => void)[] = [];
  replaceFacility(appState, {
    subscribe(listener) {
      listeners.push(listener);
      return () => {};
    },
  });
  render(<RootComponent />);
  await pass(5000);
  for (const isActive of [false, true]) for (const tell of listeners) tell(isActive);
  expect(write).toHaveBeenCalledTimes(2);
});
