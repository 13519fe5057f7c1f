import { View, type ViewProps } from 'react-native';
import { inputFocus } from '#/phone/screen/input-focus';

/** A view that is out of reach of screen readers and keyboards while a dialog or a menu covers it. */
export function Coverable({ isCovered, ...viewProps }: ViewProps & { isCovered?: boolean }) {
  // Never flattened away: Android would move all its children each time it is covered.
  return <View {...viewProps} collapsable={false} {...(isCovered && inputFocus.outOfReach)} />;
}
