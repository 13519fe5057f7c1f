import { platform } from '#/phone/device/platform';
import type { API } from '../api';
import type { Maybe, Texts } from './arguments';

/** A file from the camera or the library, or one that is in the vault already and so has a `blob_id`. */
export interface PickedFile
  extends Partial<Texts<'blob_id' | 'filename' | 'fileName' | 'name' | 'uri' | 'path' | 'type'>> {}

export interface UploadedFile {
  blob: { blob_id: string };
  filename: string;
}

export type VaultAccess = Texts<'vaultAccessToken' | 'vaultID'>;

export const DEFAULT_FILE_TYPE = 'image/jpeg';

const EXTENSION_OF_TYPE = new Map([
  ['image/jpeg', '.jpg'],
  ['image/png', '.png'],
  ['image/tiff', '.tiff'],
  ['image/x-tiff', '.tiff'],
  ['image/gif', '.gif'],
  ['image/webp', '.webp'],
  ['image/bmp', '.bmp'],
]);

export function lastSegmentOf(uri: Maybe<string>): string {
  return uri?.slice(uri.lastIndexOf('/') + 1) ?? '';
}

function uploadNameOf(file: PickedFile): string {
  const name = file.fileName || file.name || lastSegmentOf(file.uri);
  const ownExtension = /\.[^.]*$/.exec(name)?.[0] ?? '';
  const base = name
    .slice(0, name.length - ownExtension.length)
    .replace(/\s+/g, '-')
    .replace(/[^\w-]/g, '');
  // Nothing is left of a name in another alphabet.
  return (base || 'file') + (ownExtension || (EXTENSION_OF_TYPE.get(file.type?.toLowerCase() ?? '') ?? ''));
}

function locationOf({ path, uri }: PickedFile): string {
  const location = platform.isAndroid() ? path || uri : uri;
  if (!location) {
    console.warn('Problem getting file information from picker');
    return '';
  }
  return platform.isAndroid() && !/^[a-z][a-z\d+.-]*:/i.test(location) ? `file://${location}` : location;
}

export async function uploadToVault(api: API, vault: VaultAccess, file: PickedFile): Promise<UploadedFile> {
  const { blob_id, blob_filename } = await api.zemloxAPI.uploadBlob({
    vaultAccessToken: vault.vaultAccessToken,
    vaultID: vault.vaultID ?? '',
    blob: { uri: locationOf(file), type: file.type || DEFAULT_FILE_TYPE, name: uploadNameOf(file) },
  });
  return { blob: { blob_id }, filename: blob_filename };
}

/** Uploads the files that are not in the vault yet, all at once. The order stays; one failure fails the list. */
export function uploadAttachmentsToVault(
  api: API,
  vault: VaultAccess,
  files: readonly PickedFile[],
): Promise<(PickedFile | UploadedFile)[]> {
  return Promise.all(files.map(async (file) => (file.blob_id ? file : uploadToVault(api, vault, file))));
}
