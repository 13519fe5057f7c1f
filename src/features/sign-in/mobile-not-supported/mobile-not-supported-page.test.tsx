import './mobile-not-supported-page';
import { screen, userEvent } from '@testing-library/react-native';
import { settings } from '#/core/config/settings';
import type { PracticeRecord } from '#/core/records/practice';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { renderPage } from '#/testing/render-page';

type Apps = PracticeRecord['available_apps'];

const APPS = {
  Android: { protocol: 'ash', buy_url: 'https://android.example.test/ash' },
  iOS: { protocol: 'ash-ios', buy_url: 'https://ios.example.test/ash' },
};
const SIGNED_IN = 'auth?secureAuthenticationToken=a%2Bb';

async function open(available_apps: Apps, token: string | null) {
  const openURL = jest.fn(async (_url: string) => {});
  replaceFacility(links, { openURL });
  const data = {
    users: [{ id: 1, role: 'patient', email: 'ann@example.test', secure_authentication_token: token }],
    practices: [{ id: 7, available_apps }],
    session: { currentUserID: 1, currentPracticeID: 7 },
  };
  return { openURL, ...(await renderPage({ flow: 'notSupported' }, { state: { data } })) };
}

test.each<[boolean, Apps, string | null, string, string]>([
  [true, APPS, 'a+b', APPS.Android.buy_url, `ash://${SIGNED_IN}`],
  [false, APPS, null, APPS.iOS.buy_url, 'ash-ios://'],
  [true, undefined, 'a+b', settings.websiteURL, `ombrix://${SIGNED_IN}`],
  [true, { Android: { protocol: 'https://thief.test/?' } }, 'a+b', settings.websiteURL, `ombrix://${SIGNED_IN}`],
  [true, { Android: { protocol: 'javascript', buy_url: 'javascript:x' } }, null, settings.websiteURL, 'ombrix://'],
])('Android: %s, apps: %j, token: %s', async (isAndroid, apps, token, storeLink, appLink) => {
  replaceFacility(platform, { isAndroid: () => isAndroid });
  const { openURL } = await open(apps, token);
  await userEvent.press(screen.getByText('Download'));
  await userEvent.press(screen.getByText('I already have the app'));
  expect(openURL.mock.calls).toEqual([[storeLink], [appLink]]);
});

test('an app that is not installed is told without the token', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const { app, openURL } = await open(APPS, 'secret');
  openURL.mockImplementation((url) => Promise.reject(new Error(`Could not open URL '${url}'`)));
  await userEvent.press(screen.getByText('I already have the app'));
  expect(app.toasts).toMatchObject([{ type: 'error', message: expect.not.stringContaining('secret') }]);
});
