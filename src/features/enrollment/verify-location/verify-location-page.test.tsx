import './verify-location-page';
import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import type { PracticeRecord } from '#/core/records/practice';
import type { SceneElementProps } from '#/navigation/route-entry';
import { registerRoute } from '#/navigation/route-registry';
import { platform } from '#/phone/device/platform';
import { replaceFacility } from '#/phone/facility';
import { links } from '#/phone/links/links';
import { geolocation } from '#/phone/location/location';
import { POSITION_ERROR, positionError } from '#/phone/location/position-error';
import { renderPage } from '#/testing/render-page';

const HERE = { latitude: 40, longitude: -111 };
const TWO_STATES = { state: ['TX', 'OH'] };

const NextPage = (_props: SceneElementProps) => null;
registerRoute({
  flow: 'enrollment',
  page: 'UserWelcomePage',
  createPage: (props, key) => <NextPage key={key} {...props} />,
});
beforeEach(() => void jest.spyOn(console, 'info').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

async function openForDetection(
  detectedState: string,
  locations_served: PracticeRecord['locations_served'] = TWO_STATES,
) {
  const getCurrentPosition = jest.fn(async () => HERE);
  replaceFacility(platform, { isIOS: () => true });
  replaceFacility(geolocation, { getCurrentPosition });
  const data = {
    users: [
      { id: 1, role: 'patient', email: 'ann@example.test', is_location_blocked: true },
      { id: 2, role: 'physician' },
      { id: 3, role: 'physician' },
    ],
    practices: [{ id: 7, kind: 'MMJ', locations_served }],
    session: { currentUserID: 1, currentPracticeID: 7 },
  };
  const view = await renderPage({ flow: 'enrollment', page: 'VerifyLocationPage' }, { state: { data } });
  const { mapsAPI, ombrixAPI } = view.app.api;
  jest.spyOn(mapsAPI, 'getAddressByLatLng').mockResolvedValue({ state: detectedState });
  const send = jest.spyOn(ombrixAPI, 'userSetLocationOverride').mockResolvedValue({ practice_members_ids: [3] });
  const verify = () => userEvent.press(screen.getByText('Verify my location'));
  return { ...view, getCurrentPosition, send, verify };
}

test.each([TWO_STATES, { asterisk: true }])(
  'a state served by %j is recorded, and only its providers stay',
  async (served) => {
    const { getCurrentPosition, send, service, store, verify } = await openForDetection('OH', served);
    getCurrentPosition.mockRejectedValueOnce(positionError(POSITION_ERROR.timeout, 'Too slow'));
    await verify();

    await waitFor(() => expect(service.getCurrentPage()).toBe('UserWelcomePage'));
    await act(() => store.finalizeDispatch());
    expect(send).toHaveBeenCalledWith({
      userID: 1,
      data: { state_code: 'OH', countryCode: 'US', practice_id: 7, text: 'Auto Detected location to OH in US' },
    });
    expect(store.selectors.getAllUsers(store.getState()).map(({ id }) => id)).toEqual([1, 3]);
    expect(store.getState().data.session.selectedState).toBe('OH');
  },
);

test('another state is refused without a request', async () => {
  const { send, verify } = await openForDetection('UT');
  await verify();
  expect(await screen.findByText(/located in the states of Texas, and Ohio/)).toBeVisible();
  expect(send).not.toHaveBeenCalled();
});

test("a refused permission leads to the app's settings", async () => {
  const { app, getCurrentPosition, verify } = await openForDetection('OH');
  const openSettings = jest.fn(async () => {});
  replaceFacility(links, { openSettings });
  getCurrentPosition.mockRejectedValue(positionError(POSITION_ERROR.permissionDenied, 'Denied'));
  const ask = jest.spyOn(app, 'showConfirmModal');
  await verify();

  await waitFor(() => expect(ask).toHaveBeenCalled());
  const question = ask.mock.lastCall?.[0];
  expect(question?.title).toBe('Location Services Disabled');
  await question?.onConfirm?.({ result: 1 });
  expect(openSettings).toHaveBeenCalled();
});
