import { loadAsync } from 'expo-font';

/** Each face is required by its own file: the package's index would put all twelve into the bundle. */
const FONT_FILES = {
  'OpenSans-Light': require('@expo-google-fonts/open-sans/300Light/OpenSans_300Light.ttf'),
  'OpenSans-Regular': require('@expo-google-fonts/open-sans/400Regular/OpenSans_400Regular.ttf'),
  'OpenSans-Semibold': require('@expo-google-fonts/open-sans/600SemiBold/OpenSans_600SemiBold.ttf'),
  'OpenSans-Italic': require('@expo-google-fonts/open-sans/400Regular_Italic/OpenSans_400Regular_Italic.ttf'),
  ombrix: require('../../assets/fonts/ombrix.ttf'),
};

export type FontFamily = keyof typeof FONT_FILES;

export const fonts = {
  /** Settles when the four text faces and the icon font are ready, on phones and in browsers alike. */
  loadFonts: (): Promise<void> => loadAsync(FONT_FILES),
};
