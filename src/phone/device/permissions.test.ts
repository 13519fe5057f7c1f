/*
 * Asks for the microphone under mocked Android versions: the further prompt comes at API 31 once
 * the microphone is granted, not at API 30 or after a refusal.
 */
import { PermissionsAndroid, Platform } from 'react-native';
import { permissions } from './permissions';

const mockMicrophone = jest.fn();
jest.mock('expo-audio', () => ({ requestRecordingPermissionsAsync: () => mockMicrophone() }));

test.each([
  [31, true, 1],
  [30, true, 0],
  [31, false, 0],
])('on API %i, with the microphone granted (%s), a headset is asked for %i times', async (version, granted, times) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(version);
  mockMicrophone.mockResolvedValue({ granted });
  const ask = jest.spyOn(PermissionsAndroid, 'requestMultiple').mockResolvedValue({} as never);
  // `requestMultiple` answers with an empty object here, so `all` follows the microphone alone.
  expect(await permissions.requestPermissions('microphone')).toEqual({ all: granted });
  expect(ask).toHaveBeenCalledTimes(times);
  jest.restoreAllMocks();
});
