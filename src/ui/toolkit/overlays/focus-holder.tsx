import { useLayoutEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';
import { inputFocus } from '#/phone/screen/input-focus';

/** Stands first in what opens over the page, takes the focus there, and gives it back when it goes. */
export function FocusHolder(props: ViewProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => inputFocus.borrow(view.current), []);
  return <View {...props} ref={view} tabIndex={-1} />;
}
