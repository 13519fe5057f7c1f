import { BackHandler } from 'react-native';

export interface BackButton {
  /**
   * Tells of each press until the returned function is called, the latest listener first. A listener answers true to
   * use the press up; one that nobody uses leaves the app.
   */
  onPress(listener: () => boolean): () => void;
}

export const backButton: BackButton = {
  onPress(listener) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
    return () => subscription.remove();
  },
};
