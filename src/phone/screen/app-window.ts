import { AccessibilityInfo, type View } from 'react-native';

/** How the window around the app tells of what is in it. */
export interface AppWindow {
  /** The language of the texts, such as "en_US": a screen reader pronounces them by it. */
  setLanguage(locale: string): void;
  /** Tells which page shows. One without a name goes by its first heading. */
  setPage(name: string | undefined, page: View | null): void;
  /**
   * Tells of each press of the Escape key until the returned function is called, the latest listener first. A listener
   * answers true to use the press up. A phone takes the key for its Back button.
   */
  onEscape(listener: () => boolean): () => void;
}

let shownPage: string | undefined;

export const appWindow: AppWindow = {
  // A phone's screen reader goes by the system's language.
  setLanguage() {},
  setPage(name) {
    if (name && shownPage && name !== shownPage) AccessibilityInfo.announceForAccessibility(name);
    shownPage = name ?? shownPage;
  },
  onEscape: () => () => {},
};
