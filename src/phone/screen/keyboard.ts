import { Keyboard, Platform, type ScrollView, TextInput } from 'react-native';

/** All zero while the keyboard is hidden. */
export interface KeyboardState {
  height: number;
  screenX: number;
  /** The keyboard's top edge in the window. */
  screenY: number;
  duration: number;
}

export interface OnScreenKeyboard {
  dismiss(): void;
  /** Tells of each showing and hiding until the returned function is called. */
  onChange(listener: (state: KeyboardState) => void): () => void;
  /** Tells which input has the focus and where it ends in the window, if it lies inside the scroll view. */
  measureFocusedInput(scrollView: ScrollView, onMeasured: (bottom: number, input: object) => void): void;
}

export const keyboard: OnScreenKeyboard = {
  dismiss: () => Keyboard.dismiss(),

  onChange(listener) {
    const shown = Keyboard.addListener(
      'keyboardDidShow',
      ({ endCoordinates: { height, screenX, screenY }, duration }) => listener({ height, screenX, screenY, duration }),
    );
    const hidden = Keyboard.addListener(Platform.OS === 'ios' ? 'keyboardWillHide' : 'keyboardDidHide', () =>
      listener({ height: 0, screenX: 0, screenY: 0, duration: 0 }),
    );
    return () => {
      shown.remove();
      hidden.remove();
    };
  },

  measureFocusedInput(scrollView, onMeasured) {
    const input = TextInput.State.currentlyFocusedInput();
    const frame = scrollView.getNativeScrollRef();
    if (!input || !frame) return;
    // Measuring against the scroll view succeeds only for a view inside it.
    input.measureLayout(
      frame,
      () => input.measureInWindow((_x, y, _width, height) => onMeasured(y + height, input)),
      () => {},
    );
  },
};
