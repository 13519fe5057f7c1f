import type { ReactElement, ReactNode } from 'react';
import { Animated, type LayoutChangeEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import {
  type AnimatedStyle,
  isPresent,
  type TransitionChild,
} from '#/ui/toolkit/overlays/transition-group/transition-child';
import { TransitionGroup } from '#/ui/toolkit/overlays/transition-group/transition-group';
import { navigatorStyles } from './navigator-styles';

interface HeaderSlotProps extends BaseProps {
  header: ReactElement | null;
  duration: number;
  /** Tells how high the header is, also while the slot still opens or closes. */
  onResize?: (height: number) => void;
}

/** Opens for a header bar, closes without one, and fades from one to the next. */
export const HeaderSlot = componentFactory(
  'HeaderSlot',
  ({ Parent }) =>
    class HeaderSlot extends Parent {
      declare readonly props: HeaderSlotProps;
      override styleSheet = navigatorStyles;
      private readonly headerAnimation = new Animated.Value(0);
      private isOpen = false;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ hasShownHeader: false }) };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.followHeader();
      }

      override componentUpdated(): void {
        super.componentUpdated();
        this.followHeader();
      }

      override componentUnmounting(): void {
        this.headerAnimation.stopAnimation();
        super.componentUnmounting();
      }

      /** The first header shows at once. */
      private getDuration(): number {
        return this.getState('hasShownHeader') ? this.props.duration : 0;
      }

      private followHeader(): void {
        if (Boolean(this.props.header) === this.isOpen) return;
        this.isOpen = !this.isOpen;
        const toValue = this.isOpen ? 1 : 0;
        const duration = this.getDuration();
        const easing = this.styleProp('DEFAULT_ANIMATION_EASING');
        if (duration > 0)
          Animated.timing(this.headerAnimation, { toValue, duration, easing, useNativeDriver: false }).start();
        else this.headerAnimation.setValue(toValue);
        if (!this.getState('hasShownHeader')) this.setState({ hasShownHeader: true });
      }

      onLayout({ nativeEvent }: LayoutChangeEvent): void {
        this.callProvidedCallback('onResize', nativeEvent.layout.height);
      }

      handleHeaderAnimation(child: TransitionChild): AnimatedStyle {
        const isReplaced = !isPresent(child) && (this.props.header !== null || child.index > 0);
        return { ...(isReplaced && this.style('fadingHeader')), opacity: child.animation };
      }

      override render(): ReactNode {
        const outputRange = [0, this.styleProp('HEADER_HEIGHT_LIMIT')];
        const maxHeight = this.headerAnimation.interpolate({ inputRange: [0, 1], outputRange });
        return (
          <Animated.View style={[this.style('headerSlot'), { maxHeight }]}>
            <View style={this.style('headers')} onLayout={this.onLayout}>
              <TransitionGroup
                style={this.style('headers')}
                duration={this.getDuration()}
                onAnimationStyle={this.handleHeaderAnimation}
              >
                {this.props.header}
              </TransitionGroup>
            </View>
          </Animated.View>
        );
      }
    },
);
