import { Children, Fragment, isValidElement, type ReactElement, type ReactNode, type Ref } from 'react';
import { Animated, type EasingFunction, View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { isPromise } from '#/core/utils/promises';
import type { StyleValue } from '#/framework/theme/style';
import { type AnimatedStyle, isPresent, type TransitionChild } from './transition-child';
import { transitionGroupStyles } from './transition-group-styles';

// The callbacks are methods, so that an owner may name its children's properties: `TransitionChild<PageProps>`.
export interface TransitionGroupProps extends ComponentProps {
  /** Milliseconds; 0 means no animation. The theme's unless given. */
  duration?: number;
  easing?: EasingFunction;
  useNativeDriver?: boolean;
  /** For the view around each child. */
  containerStyle?: StyleValue;
  childProps?: ViewProps;
  pointerEvents?: ViewProps['pointerEvents'];
  rootViewRef?: Ref<View>;
  /** Turns a child's `animation` into the style of the view around it. */
  onAnimationStyle?(child: TransitionChild): AnimatedStyle;
  /** Draws the root in place of the plain view, around the drawn children. */
  onRender?(group: { children: ReactNode; ref: TransitionChild['ref'] }): ReactNode;
  /** Draws a child in place of the animated view around its element. */
  onRenderChild?(place: { child: TransitionChild; index: number; ref: TransitionChild['ref'] }): ReactNode;
  /** Runs before the child is drawn. A promise holds its animation back. */
  onEntering?(child: TransitionChild): unknown;
  onMounted?(child: TransitionChild): unknown;
  onEntered?(child: TransitionChild): unknown;
  /** A promise holds the child's animation back. */
  onLeaving?(child: TransitionChild): unknown;
  onLeft?(child: TransitionChild): unknown;
}

const FRAME_GRACE_MS = 100;

interface Transition {
  /** What `onEntering` or `onLeaving` answered. */
  hold: unknown;
  isStarted?: boolean;
}

/** Animates its children in and out, telling them apart by key. One that is no longer given stays until it has left. */
export const TransitionGroup = componentFactory(
  'TransitionGroup',
  ({ Parent }) =>
    class TransitionGroup extends Parent {
      declare readonly props: TransitionGroupProps;
      override styleSheet = transitionGroupStyles;
      private records: TransitionChild[] = [];
      /** Each child's latest transition, until it ends. */
      private readonly transitions = new Map<TransitionChild, Transition>();
      private readonly mounted = new WeakSet<TransitionChild>();

      _getChildCount(): number {
        return this.records.length;
      }

      onPropUpdated_children(children: ReactNode): void {
        const previous = this.records;
        const given: TransitionChild[] = [];
        Children.forEach(children, (element, position) => {
          if (!isValidElement(element)) return;
          const id = element.key ?? String(position);
          const child = previous.find((record) => record.id === id) ?? this.createRecord(id, element);
          child.element = element;
          given.push(child);
        });

        // A departing child keeps its place behind the one that stood before it.
        const records = [...given];
        let place = 0;
        for (const child of previous) {
          if (!given.includes(child)) records.splice(place, 0, child);
          place = records.indexOf(child) + 1;
        }
        this.records = records;

        for (const child of records) {
          const isGiven = given.includes(child);
          if (isGiven !== isPresent(child)) this.beginTransition(child, isGiven);
        }
      }

      override componentMounted(): void {
        super.componentMounted();
        this.startTransitions();
      }

      override componentUpdated(): void {
        super.componentUpdated();
        this.startTransitions();
      }

      override componentUnmounting(): void {
        this.transitions.clear();
        for (const child of this.records) child.animation.stopAnimation();
        super.componentUnmounting();
      }

      private createRecord(id: string, element: ReactElement): TransitionChild {
        return { id, element, state: 'left', index: 0, animation: new Animated.Value(0), ref: this };
      }

      private beginTransition(child: TransitionChild, isEntering: boolean): void {
        child.state = isEntering ? 'entering' : 'leaving';
        const hold = this.callProvidedCallback(isEntering ? 'onEntering' : 'onLeaving', child);
        this.transitions.set(child, { hold });
      }

      private startTransitions(): void {
        for (const [child, transition] of this.transitions) {
          if (transition.isStarted) continue;
          transition.isStarted = true;
          if (!this.mounted.has(child)) {
            this.mounted.add(child);
            this.callProvidedCallback('onMounted', child);
          }
          const animate = () => this.animate(child, transition);
          // A failed hold must not leave the child stuck halfway.
          if (isPromise(transition.hold)) transition.hold.then(animate, animate);
          else animate();
        }
      }

      private animate(child: TransitionChild, transition: Transition): void {
        const isCurrent = () => this.transitions.get(child) === transition;
        if (!isCurrent()) return;
        const { easing = this.styleProp('DEFAULT_ANIMATION_EASING'), useNativeDriver = false } = this.props;
        const toValue = isPresent(child) ? 1 : 0;
        const now = Date.now();
        const full = this.getAnimationDuration(this.props.duration);
        // Turning back takes as long as the way there took.
        const duration = Math.min(full, now - (child.animationStartTime ?? Number.NEGATIVE_INFINITY));
        child.animationStartTime = now;

        const finish = () => {
          if (!isCurrent()) return;
          this.transitions.delete(child);
          this.clearDelay(`finish ${child.id}`);
          child.animation.setValue(toValue);
          this.endTransition(child);
        };
        if (duration <= 0) {
          finish();
          return;
        }
        // A screen that is out of sight gets no animation frames.
        this.delay(finish, duration + FRAME_GRACE_MS, `finish ${child.id}`);
        Animated.timing(child.animation, { toValue, duration, easing, useNativeDriver }).start(finish);
      }

      private endTransition(child: TransitionChild): void {
        const hasEntered = isPresent(child);
        child.animationStartTime = undefined;
        child.state = hasEntered ? 'entered' : 'left';
        if (!hasEntered) this.records = this.records.filter((record) => record !== child);
        this.forceUpdate();
        this.callProvidedCallback(hasEntered ? 'onEntered' : 'onLeft', child);
      }

      private renderChild(child: TransitionChild, index: number): ReactNode {
        const { childProps, containerStyle } = this.props;
        const own = isValidElement<ViewProps>(child.element) ? child.element.props.pointerEvents : undefined;
        child.index = index;
        if (this.props.onRenderChild) {
          return <Fragment key={child.id}>{this.props.onRenderChild({ child, index, ref: this })}</Fragment>;
        }
        return (
          <Animated.View
            {...childProps}
            key={child.id}
            aria-hidden={!isPresent(child)}
            pointerEvents={isPresent(child) ? (childProps?.pointerEvents ?? own ?? 'auto') : 'none'}
            style={[this.style(containerStyle), this.callProvidedCallback('onAnimationStyle', child)]}
          >
            {child.element}
          </Animated.View>
        );
      }

      override render(): ReactNode {
        const { style, pointerEvents, rootViewRef, testID } = this.props;
        const children = this.records.map((child, index) => this.renderChild(child, index));
        if (this.props.onRender) return this.props.onRender({ children, ref: this });
        return (
          <View ref={rootViewRef} style={this.style('container', style)} pointerEvents={pointerEvents} testID={testID}>
            {children}
          </View>
        );
      }
    },
);
