import { AppState } from 'react-native';

export const appState = {
  /** Tells when the app comes to the front or leaves it, until the returned function is called. */
  subscribe(listener: (isActive: boolean) => void): () => void {
    const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
    return () => subscription.remove();
  },

  isAway(): boolean {
    return AppState.currentState === 'background';
  },
};
