/*
 * Checks which file in the picker's folder counts as the lost picture. With `since` two minutes
 * back, a file three minutes old, an empty one and one from the future are passed over, until one
 * a minute old joins them.
 */
import { mediaPicker } from './media-picker';

const MINUTE = 60_000;
/** The size and the age of each file in the picker's folder. */
const mockFiles: Record<string, [size: number, age: number]> = {};
// Jest runs this factory before `mockFiles` has its value, so only the functions inside may read
// it.
jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'file:///cache/',
  readDirectoryAsync: async () => Object.keys(mockFiles),
  getInfoAsync: async (uri: string) => {
    const [size = 0, age = 0] = mockFiles[uri.replace('file:///cache/ImagePicker/', '')] ?? [];
    return { exists: true, uri, size, modificationTime: (Date.now() - age) / 1000 };
  },
}));

test("the camera's picture is found after the phone has ended the app, and no other", async () => {
  const since = Date.now() - 2 * MINUTE;
  Object.assign(mockFiles, {
    'earlier.jpeg': [9, 3 * MINUTE],
    'later.jpeg': [9, -MINUTE],
    'untaken.jpeg': [0, MINUTE],
  });
  expect(await mediaPicker.findLostPicture(since)).toBeUndefined();
  mockFiles['taken.jpeg'] = [9, MINUTE];
  expect(await mediaPicker.findLostPicture(since)).toEqual({
    uri: 'file:///cache/ImagePicker/taken.jpeg',
    type: 'image/jpeg',
    name: 'taken.jpeg',
    fileName: 'taken.jpeg',
  });
});
