import type { ReactNode, Ref } from 'react';
import {
  type AccessibilityProps,
  type GestureResponderEvent,
  Platform,
  Pressable,
  type PressableProps,
  View,
} from 'react-native';
import { filterProps } from '#/framework/component/props';
import type { StyleValue } from '#/framework/theme/style';

/** What a control's `onPress` receives. A press that code started has no event. */
export interface PressRecord {
  event?: GestureResponderEvent;
}

export interface TouchableProps extends Omit<PressableProps, 'style' | 'children' | 'hitSlop'> {
  children?: ReactNode;
  style?: StyleValue;
  activeOpacity?: number;
  /** How far beyond its edges the box takes touches. */
  hitSlop?: number;
  ref?: Ref<View>;
}

/** The properties that a control hands on to its touchable as they are. */
export interface TouchableHostProps extends AccessibilityProps, Pick<TouchableProps, 'hitSlop' | 'onLayout'> {}

export function getTouchableHostProps(props: TouchableHostProps): TouchableHostProps {
  return filterProps(/^(aria-|accessib|role$|hitSlop$|onLayout$)/, props);
}

/** For what is pressed while an input has the focus: a browser would blur the input before the press arrives. */
export const KEEPS_FOCUS: object = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };

const PRESSED_BY_SPACE_ANYWAY: unknown[] = ['button', 'menuitem', 'link'];

/** In a browser: Space ticks a box, a radio or a star, which the library leaves to Enter. */
const TICKS_BY_SPACE: object = {
  onKeyDown(event: { key: string; preventDefault(): void; currentTarget: { click(): void } }) {
    if (event.key !== ' ') return;
    // Or the page would scroll.
    event.preventDefault();
    event.currentTarget.click();
  },
};

/** A box that takes presses and fades while it is touched. */
export function Touchable({ children, style, activeOpacity = 1, hitSlop, ...pressableProps }: TouchableProps) {
  const { role = 'button' } = pressableProps;
  return (
    <Pressable
      role="button"
      // Inside a group stand the controls to which the Tab key leads.
      tabIndex={role === 'group' ? -1 : undefined}
      {...(Platform.OS === 'web' && !PRESSED_BY_SPACE_ANYWAY.includes(role) && TICKS_BY_SPACE)}
      {...pressableProps}
      hitSlop={hitSlop}
      style={({ pressed }) => [style, pressed && { opacity: activeOpacity }]}
    >
      {/* A browser ignores `hitSlop`, but a child that reaches over the edges takes touches for the box. */}
      {hitSlop ? (
        <View style={{ position: 'absolute', top: -hitSlop, right: -hitSlop, bottom: -hitSlop, left: -hitSlop }} />
      ) : null}
      {children}
    </Pressable>
  );
}
