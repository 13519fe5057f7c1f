import { type AccessibilityProps, Platform } from 'react-native';

// A browser allows each role only some states, while a phone's screen reader reads any of them on any control.
const IN_BROWSER = Platform.OS === 'web';

/** For a button that stays chosen, such as a calendar's day. */
export function chosenButtonState(chosen: boolean | undefined): AccessibilityProps {
  return { [IN_BROWSER ? 'aria-pressed' : 'aria-selected']: chosen };
}

/** For a heading: 1 names the page, 2 a part of it. */
export function spokenHeadingLevel(level: number): object {
  return IN_BROWSER ? { 'aria-level': level } : {};
}

/** For a part of the screen that a screen reader in a browser can jump to. */
export function landmark(role: 'main' | 'banner'): AccessibilityProps {
  return IN_BROWSER ? { role } : {};
}

/** For a combobox. A browser reads the value from the text field inside it. */
export function comboboxValue(text: string): AccessibilityProps {
  return IN_BROWSER ? {} : { 'aria-valuetext': text };
}
