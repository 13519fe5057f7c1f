import { loadAsync } from 'expo-font';
import { FONT_FILES } from './font-files';

export type FontFamily = keyof typeof FONT_FILES;

export interface Fonts {
  /** Settles when the four text faces and the icon font are ready. */
  loadFonts(): Promise<void>;
}

export const fonts: Fonts = { loadFonts: () => loadAsync(FONT_FILES) };
