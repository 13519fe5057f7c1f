import files from '../../assets/editor.json';

export interface FileAsset {
  readonly uri: string;
}

const FOLDER = 'editor';
const assetsByAlias = new Map<string, FileAsset>();

for (const [name, { hash, uri }] of Object.entries(files)) {
  const asset = { uri };
  for (const alias of [hash, name, `${FOLDER}/${name}`]) assetsByAlias.set(alias, asset);
}

/** A packaged file of the rich-text editor by name, path or content hash; an unknown one throws. */
export function getAsset(name: string): FileAsset;
export function getAsset(name: string, uriOnly: true): string;
export function getAsset(name: string, uriOnly = false) {
  const asset = assetsByAlias.get(name);
  if (!asset) throw new Error(`Asset: ${name} not found`);
  return uriOnly ? asset.uri : asset;
}
