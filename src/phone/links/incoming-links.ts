import { Linking } from 'react-native';

/** Links of the app's own scheme. */
export interface IncomingLinks {
  /** The link that launched the app. */
  getInitialLink(): Promise<string | null>;
  /** Tells of the links that arrive while the app runs, until the returned function is called. */
  subscribe(listener: (link: string) => void): () => void;
}

export const incomingLinks: IncomingLinks = {
  getInitialLink: () => Linking.getInitialURL(),
  subscribe(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
};
