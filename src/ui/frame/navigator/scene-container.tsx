import { createRef, type ReactNode } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform, ScrollView, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { type KeyboardState, keyboard } from '#/phone/screen/keyboard';
import { navigatorStyles } from './navigator-styles';

export type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

interface SceneContainerProps extends ComponentProps {
  scrolls: boolean;
  keyboardState?: Partial<KeyboardState>;
  onScroll?: (event: ScrollEvent) => void;
}

const INPUT_CLEARANCE = 140;
/** Android reports no duration for its keyboard. */
const SHORTEST_WATCH_INTERVAL = 100;
const INPUT_WATCH = 'inputWatch';

/** Holds one page: scrolls it, and keeps its focused input clear of the keyboard. */
export const SceneContainer = componentFactory(
  'SceneContainer',
  ({ Parent }) =>
    class SceneContainer extends Parent {
      declare readonly props: SceneContainerProps;
      override styleSheet = navigatorStyles;
      private readonly scrollView = createRef<ScrollView>();
      private offset = 0;
      private offsetBeforeKeyboard: number | undefined;
      private focusedInput: object | undefined;
      /** The page has moved for that input, or under the person's finger, and stays until the focus moves on. */
      private isInputSettled = false;

      onPropUpdated_keyboardState(state: Partial<KeyboardState> | undefined): void {
        if (state?.height) {
          this.offsetBeforeKeyboard ??= this.offset;
          this.isInputSettled = false;
          // After the drawing, whose spacer makes the room to scroll into.
          this.delay(this.measureAndScroll, 0, INPUT_WATCH);
          return;
        }
        this.clearDelay(INPUT_WATCH);
        if (this.offsetBeforeKeyboard !== undefined && Platform.OS !== 'android') {
          this.scrollToPosition(0, Math.max(0, this.offsetBeforeKeyboard), true);
        }
        this.offsetBeforeKeyboard = undefined;
      }

      /** Repeats while the keyboard stays, since the focus may move on to an input below. */
      measureAndScroll(): void {
        const scrollView = this.scrollView.current;
        if (!scrollView) return;
        const { screenY = 0, duration = 0 } = this.props.keyboardState ?? {};
        keyboard.measureFocusedInput(scrollView, (bottom, input) => {
          if (input !== this.focusedInput) this.isInputSettled = false;
          this.focusedInput = input;
          if (this.isInputSettled || bottom <= screenY) return;
          this.isInputSettled = true;
          this.scrollToPosition(0, this.offset + bottom - screenY + INPUT_CLEARANCE, true);
        });
        this.delay(this.measureAndScroll, Math.max(duration, SHORTEST_WATCH_INTERVAL), INPUT_WATCH);
      }

      scrollToPosition(x: number, y: number, animated = false): void {
        this.scrollView.current?.scrollTo({ x, y, animated });
      }

      onScrollBeginDrag(): void {
        this.isInputSettled = true;
      }

      onScroll(event: ScrollEvent): void {
        this.offset = event.nativeEvent.contentOffset.y;
        this.callProvidedCallback('onScroll', event);
      }

      override render(): ReactNode {
        const { children, scrolls, keyboardState, testID } = this.props;
        const content = (
          <>
            {children}
            <View style={{ height: keyboardState?.height ?? 0 }} />
          </>
        );
        if (!scrolls)
          return (
            <View style={this.style('scene')} testID={testID}>
              {content}
            </View>
          );
        return (
          <ScrollView
            ref={this.scrollView}
            style={this.style('sceneScroller')}
            contentContainerStyle={this.style('sceneContent')}
            showsVerticalScrollIndicator={false}
            automaticallyAdjustContentInsets={false}
            keyboardShouldPersistTaps="handled"
            keyboardDismissMode="none"
            scrollEventThrottle={1}
            overScrollMode="never"
            onScrollBeginDrag={this.onScrollBeginDrag}
            onScroll={this.onScroll}
            testID={testID}
          >
            {content}
          </ScrollView>
        );
      }
    },
);
