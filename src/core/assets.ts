import firstMedia from '../../assets/first-media.json';
import media from '../../assets/media.json';

/** What an image view takes as its source, and the sound player as its sound: the file as a data address. */
export interface MediaAsset<URI = string> {
  readonly uri: URI;
}

const images = { ...firstMedia.images, ...media.images };

type ImageName = keyof typeof images;
type SoundName = keyof typeof media.audio;
type NameWithoutData = 'background-geo' | 'background-web';

/** The name of a picture, or the file name or path of a sound. */
export type MediaAssetName = Exclude<ImageName, NameWithoutData> | SoundName | `audio/${SoundName}`;

const assetsByAlias = new Map<string, MediaAsset<string | null>>();

function register({ hash, uri }: { hash: string; uri: string | null }, aliases: string[]) {
  const asset = assetsByAlias.get(hash) ?? { uri };
  for (const alias of [hash, ...aliases]) assetsByAlias.set(alias, asset);
}

for (const [name, file] of Object.entries(images)) register(file, [name, `${name}.png`, `images/${name}.png`]);
for (const [name, file] of Object.entries(media.audio)) register(file, [name, `audio/${name}`]);

/** Whether a name that is only known at run time, such as a card brand's, has a picture or sound. */
export const hasMediaAsset = (name: string): name is MediaAssetName => Boolean(assetsByAlias.get(name)?.uri);

/** A packaged picture or sound by name, file name, path or content hash; an unknown one throws. */
export function getMediaAsset(name: MediaAssetName): MediaAsset;
export function getMediaAsset(name: MediaAssetName, uriOnly: true): string;
export function getMediaAsset(name: string): MediaAsset<string | null>;
export function getMediaAsset(name: string, uriOnly: true): string | null;
export function getMediaAsset(name: string, uriOnly = false) {
  const asset = assetsByAlias.get(name);
  if (!asset) throw new Error(`Asset: ${name} not found`);
  return uriOnly ? asset.uri : asset;
}
