import { createRef, type ReactNode } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  View,
  type ViewProps,
} from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { type KeyboardState, keyboard } from '#/phone/screen/keyboard';
import { landmark } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { navigatorStyles } from './navigator-styles';

export type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

interface SceneContainerProps extends ComponentProps {
  scrolls: boolean;
  keyboardState?: Partial<KeyboardState>;
  /** By how much the page begins further down. */
  coveredHeight?: number;
  onScroll?: (event: ScrollEvent) => void;
}

/** The library's types lack this. */
interface WithContent {
  getInnerViewRef?(): View | null;
}

/** It can take the focus, but is no stop of the Tab key. */
const AS_MAIN: ViewProps = { ...landmark('main'), tabIndex: -1 };
const INPUT_CLEARANCE = 140;
/** Room for a toast above. */
const VIEW_CLEARANCE = 100;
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
      private readonly plainView = createRef<View>();
      private offset = 0;
      private height = 0;
      private offsetBeforeKeyboard: number | undefined;
      private focusedInput: object | undefined;
      /** The page has moved for that input, or under the person's finger, and stays until the focus moves on. */
      private isInputSettled = false;

      getView(): View | null {
        return (
          this.plainView.current ?? (this.scrollView.current?.getNativeScrollRef() as View | null | undefined) ?? null
        );
      }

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

      /** What is being read or pressed stays where it is. At the top, the page moves down with its first lines. */
      onPropUpdated_coveredHeight(height = 0, former = 0): void {
        const { offset } = this;
        if (offset === 0) return;
        this.delay(() => {
          // Where the page gets taller, its end has moved by itself meanwhile.
          const start = height < former ? offset : this.offset;
          this.scrollToPosition(0, Math.max(0, start + height - former));
        }, 0);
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
        // Whatever moves the page further, before the event of this one arrives, builds on it.
        if (!animated) this.offset = y;
        this.scrollView.current?.scrollTo({ x, y, animated });
      }

      scrollToView(view: View): void {
        const scrollView = this.scrollView.current as (ScrollView & WithContent) | null;
        const content = scrollView?.getInnerViewRef?.();
        if (!content?.contains(view)) return;
        view.measureLayout(content, (_x, top, _width, height) => {
          const isShown = top >= this.offset + VIEW_CLEARANCE && top + height <= this.offset + this.height;
          if (!isShown) this.scrollToPosition(0, Math.max(0, top - VIEW_CLEARANCE));
        });
      }

      onLayout({ nativeEvent }: LayoutChangeEvent): void {
        this.height = nativeEvent.layout.height;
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
            <View {...AS_MAIN} ref={this.plainView} style={this.style('scene')} testID={testID}>
              {content}
            </View>
          );
        return (
          <ScrollView
            {...AS_MAIN}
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
            onLayout={this.onLayout}
            testID={testID}
          >
            {content}
          </ScrollView>
        );
      }
    },
);
