import { Linking } from 'react-native';
import { toReachableURL } from '../network/local-origin';

export interface Links {
  /** Hands an address to the system's browser, dialler or mail program. */
  openURL(url: string): Promise<void>;
  /** Opens the system's settings for this app. */
  openSettings(): Promise<void>;
}

export const links: Links = {
  openURL: (url) => Linking.openURL(toReachableURL(url)),
  openSettings: () => Linking.openSettings(),
};
