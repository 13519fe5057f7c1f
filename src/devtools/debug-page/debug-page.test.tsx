import { screen, userEvent } from '@testing-library/react-native';
import { STORED_KEYS } from '#/core/stored-keys';
import { device } from '#/phone/device/device';
import { restart } from '#/phone/device/restart';
import { replaceFacility } from '#/phone/facility';
import { storage } from '#/phone/storage/storage';
import { renderPage } from '#/testing/render-page';
import * as loading from '../remote-console/load-remote-console';
import './debug-page';

const openPage = () => renderPage({ flow: 'debug', page: 'DebugPage' });

test('the page shows without an id of the device, and without an error that nobody can read', async () => {
  replaceFacility(device, { getUniqueID: () => Promise.reject(new Error('broken')) });
  await storage.setItem(STORED_KEYS.lastError, '%%%');
  await openPage();
  expect(await screen.findByText('Apply')).toBeTruthy();
  expect(screen.queryByText('Last App Error')).toBeNull();
});

test('a build for shipping has no field for a console that it lacks', async () => {
  jest.spyOn(loading, 'loadRemoteConsole').mockReturnValue(undefined);
  await openPage();
  expect(await screen.findByLabelText('Set Practice Handle')).toBeTruthy();
  expect(screen.queryByLabelText(/Remote Console/)).toBeNull();
  jest.restoreAllMocks();
});

test('the same practice handle changes nothing', async () => {
  const { app } = await openPage();
  app.getCurrentPracticeHandle.mockReturnValue('demo');
  await userEvent.clear(await screen.findByLabelText('Set Practice Handle'));
  await userEvent.type(screen.getByLabelText('Set Practice Handle'), 'demo');
  await userEvent.press(screen.getByText('Apply'));
  expect(app.logout).not.toHaveBeenCalled();
  expect(await storage.getItem(STORED_KEYS.practiceOverride)).toBeNull();
});

test('when the environment cannot be stored, the app does not restart', async () => {
  replaceFacility(storage, { setItem: () => Promise.reject(new Error('full')) });
  const now = jest.fn();
  replaceFacility(restart, { now });
  const { app } = await openPage();
  await userEvent.press(await screen.findByText('Switch App To production'));
  expect(app.errors.splice(0)).toEqual([new Error('full')]);
  expect(now).not.toHaveBeenCalled();
});
