/** Expo's template changes with its versions: what no longer finds its place must stop the build, not be left out. */
export function replaceIn(source: string, place: string | RegExp, replacement: string): string {
  if (source.search(place) < 0) throw new Error(`The Android project has no place like ${place}`);
  return source.replace(place, replacement);
}
