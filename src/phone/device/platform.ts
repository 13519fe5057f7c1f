import { Platform } from 'react-native';

/** In a browser the app stands in for a phone, so it is neither a desktop nor a mobile browser there. */
export const platform = {
  isAndroid: (): boolean => Platform.OS === 'android',
  isIOS: (): boolean => Platform.OS === 'ios',
  isDesktop: (): boolean => false,
  isMobileBrowser: (): boolean => false,
  /** True in a developer's build. */
  isDebugMode: (): boolean => __DEV__,
};
