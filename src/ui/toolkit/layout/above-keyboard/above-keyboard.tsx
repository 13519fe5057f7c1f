import { KeyboardAvoidingView, type ViewProps } from 'react-native';
import { safeArea } from '#/phone/screen/safe-area';

/** Gives up the room that the on-screen keyboard covers. Its parent must reach the top and the bottom of the app. */
export function AboveKeyboard(props: ViewProps) {
  return <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={safeArea.getInsets().top} {...props} />;
}
