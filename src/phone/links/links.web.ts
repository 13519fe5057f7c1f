import { toReachableURL } from '../network/local-origin';
import type { Links } from './links';

export const links: Links = {
  async openURL(url) {
    window.open(toReachableURL(url), '_blank', 'noopener');
  },
  // A page can't open the browser's settings.
  async openSettings() {},
};
