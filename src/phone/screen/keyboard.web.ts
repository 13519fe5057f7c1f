import { Keyboard } from 'react-native';
import type { OnScreenKeyboard } from './keyboard';

/** A browser keeps the focused input clear of its keyboard by itself. */
export const keyboard: OnScreenKeyboard = {
  dismiss: () => Keyboard.dismiss(),
  onChange: () => () => {},
  measureFocusedInput() {},
};
