import { Platform } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';

export interface SafeArea {
  /** The strips of the window that the system's bars and the camera cover, which the app leaves free. */
  getInsets(): { top: number; bottom: number };
}

export const safeArea: SafeArea = {
  getInsets() {
    const { top = 0, bottom = 0 } = initialWindowMetrics?.insets ?? {};
    // On iOS the headers reach under the notch and make room for it themselves.
    return { top: Platform.OS === 'ios' ? 0 : top, bottom };
  },
};
