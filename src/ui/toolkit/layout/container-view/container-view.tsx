import type { Ref } from 'react';
import { Animated, View, type ViewProps } from 'react-native';
import type { LayoutProps } from '#/component/layout-context';

interface PlainProps extends ViewProps {
  enableAnimation?: false;
}

interface AnimatedProps extends Omit<ViewProps, 'style'> {
  /** Draws an animated view, whose style may hold animated values. */
  enableAnimation: boolean;
  style?: Animated.AnimatedProps<ViewProps>['style'];
}

export type ContainerViewProps = (PlainProps | AnimatedProps) & LayoutProps & { ref?: Ref<View> };

/** The root view of most components. */
export function ContainerView({ enableAnimation, layoutContext: _layoutContext, ...viewProps }: ContainerViewProps) {
  return enableAnimation ? <Animated.View {...viewProps} /> : <View {...(viewProps as ViewProps)} />;
}
