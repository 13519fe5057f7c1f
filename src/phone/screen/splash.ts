import * as SplashScreen from 'expo-splash-screen';

export interface Splash {
  /** Keeps the splash screen up past the first drawing. */
  hold(): void;
  hide(): void;
}

const CLOSING_DELAY = 500;
const CLOSING_DURATION = 850;

export const splash: Splash = {
  hold() {
    SplashScreen.preventAutoHideAsync().catch(() => {});
  },
  hide() {
    SplashScreen.setOptions({ duration: CLOSING_DURATION, fade: true });
    setTimeout(SplashScreen.hide, CLOSING_DELAY);
  },
};
