/*
 * Keeps downloads in the phone's cache folder and hands local files to the system to show. A
 * download goes through a partial file, whose text becomes the answer when the server refuses.
 * Saving a file ends in `openFile`, which offers it for sharing on iOS and starts a viewer on
 * Android. When that fails with a `NoViewerError`, its content type and extension can be used to
 * search the app store.
 */
import * as FileSystem from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { Linking, Platform, Share } from 'react-native';
import { toReachableURL } from '../network/local-origin';
import { type Files, NoViewerError, toSafeFileName, UnknownAppError, UnreachableError } from './file-types';

const GRANT_READ_PERMISSION = 1;
/** The app's own fonts are unpacked into the cache folder too. */
const PACKAGED_ASSET = /^ExponentAsset-/;
/** How the system words it when a file can't be written; whatever else stops a download lies in the network. */
const STORAGE_TROUBLE = /\b(ENOSPC|EDQUOT|EROFS|EACCES|ENOENT|EIO)\b/;
/**
 * Numbers the partial files, so that two downloads of one name at the same time don't write into
 * each other.
 */
let downloadCount = 0;

const inCache = (fileName: string) => `${FileSystem.cacheDirectory}${fileName}`;

async function writeDataURI(fileName: string, uri: string): Promise<string> {
  const path = inCache(toSafeFileName(fileName));
  // The content starts after the first comma: `data:image/png;base64,AAAA` leaves `AAAA`, which is
  // decoded into bytes as it is written.
  await FileSystem.writeAsStringAsync(path, uri.slice(uri.indexOf(',') + 1), { encoding: 'base64' });
  return path;
}

export const files: Files = {
  async downloadToCache({ url, headers, fileName, timeLimit }) {
    // Only a whole, accepted answer takes the file's name, so a failure never spoils an earlier download.
    const partial = inCache(`${fileName}.${++downloadCount}.part`);
    const download = FileSystem.createDownloadResumable(toReachableURL(url), partial, { headers });
    // A cancelled download settles without an answer. A failure to cancel is swallowed, as nothing
    // waits for it.
    const timer = setTimeout(() => download.cancelAsync().catch(() => {}), timeLimit);
    try {
      const answer = await download.downloadAsync().catch((error: unknown) => {
        throw STORAGE_TROUBLE.test(String(error)) ? error : new UnreachableError(String(error));
      });
      // The time limit has passed.
      if (!answer) throw new UnreachableError('No answer in time');
      const facts = { status: answer.status, headers: answer.headers };
      if (answer.status < 200 || answer.status > 299) {
        // The refusal's body went into the partial file too, so it must be read before `finally`
        // deletes that file.
        return { ...facts, text: await FileSystem.readAsStringAsync(partial).catch(() => '') };
      }
      const path = inCache(fileName);
      await FileSystem.moveAsync({ from: partial, to: path });
      return { ...facts, text: '', path };
    } finally {
      clearTimeout(timer);
      // After a successful move nothing is left under this name, hence `idempotent`.
      await FileSystem.deleteAsync(partial, { idempotent: true });
    }
  },

  async clearCache() {
    const names = await FileSystem.readDirectoryAsync(inCache(''));
    const personal = names.filter((name) => !PACKAGED_ASSET.test(name));
    await Promise.all(personal.map((name) => FileSystem.deleteAsync(inCache(name), { idempotent: true })));
  },

  async downloadFile(fileName, source) {
    const path = source.startsWith('data:') ? await writeDataURI(fileName, source) : source;
    await files.openFile({ path, fileName, extension: /\.(\w+)$/.exec(fileName)?.[1] });
  },

  async openFile({ path, contentType, extension }) {
    if (Platform.OS === 'ios') {
      await Share.share({ url: path });
      return;
    }
    // Android doesn't let a `file:` address pass to another app, so the viewer gets a content URI
    // and, through the flag, the right to read it.
    const data = await FileSystem.getContentUriAsync(path);
    try {
      await startActivityAsync('android.intent.action.VIEW', { data, type: contentType, flags: GRANT_READ_PERMISSION });
    } catch (error) {
      throw /no activity/i.test(String(error)) ? new NoViewerError(contentType, extension) : error;
    }
  },

  async openAppStoreForMimeTypeSupport(contentType, fileExtension) {
    // An empty extension counts as none: with `application/pdf` alone the search is for `pdf
    // viewer`.
    const kind = fileExtension || contentType?.split('/')[1];
    if (!kind) throw new UnknownAppError();
    const search = Platform.OS === 'ios' ? 'itms-apps://itunes.apple.com/search?term=' : 'market://search?c=apps&q=';
    await Linking.openURL(search + encodeURIComponent(`${kind} viewer`));
  },
};
