import type { IncomingLinks } from './incoming-links';

export const incomingLinks: IncomingLinks = {
  async getInitialLink() {
    const link = new URLSearchParams(location.search).get('link');
    // A link may carry a token, and a reload must not run it again.
    if (link !== null) history.replaceState(history.state, '', location.pathname);
    return link;
  },
  // In a browser every link loads the app anew.
  subscribe: () => () => {},
};
