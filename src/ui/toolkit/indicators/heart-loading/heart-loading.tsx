import type { ReactNode } from 'react';
import { Animated, Easing, Platform, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { shuffleArray } from '#/core/utils/lists';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { heartLoadingStyles } from './heart-loading-styles';

const CAPTIONS = [
  'Ready in a heartbeat...',
  'Cross our heart, we’re almost done...',
  'We’ll be done in a heartbeat!',
  'Eat your heart out, we’re almost done!',
  'Our heart is exploding with excitement!',
  'In French it’s called a coeur.',
  'In Spanish it’s called corazon.',
  'In German it’s called herz.',
  'You make our heart flutter!',
  'Let’s do some cardio!',
];
const REMEMBERED_CAPTIONS = 5;
const MOVE = {
  duration: 750,
  easing: Easing.out(Easing.circle),
  isInteraction: false,
  useNativeDriver: Platform.OS !== 'web',
};

/** Fills the screen while a new code bundle downloads. There is no store yet, so it needs only a theme. */
export const HeartLoading = componentFactory(
  'HeartLoading',
  ({ Parent }) =>
    class HeartLoading extends Parent {
      override styleSheet = heartLoadingStyles;
      private readonly beat = new Animated.Value(0);
      /** The last one is on show. */
      private recentCaptions = shuffleArray(CAPTIONS).slice(0, 1);

      override componentMounted(): void {
        super.componentMounted();
        this.addCleanup(() => this.beat.stopAnimation());
        this.pulse();
      }

      private pulse(): void {
        const moves = [0, 1].map((toValue) => Animated.timing(this.beat, { ...MOVE, toValue }));
        Animated.sequence(moves).start(({ finished }) => {
          if (!finished || !this.canUpdateState()) return;
          this.showNextCaption();
          this.pulse();
        });
      }

      private showNextCaption(): void {
        const fresh = shuffleArray(CAPTIONS.filter((caption) => !this.recentCaptions.includes(caption)));
        this.recentCaptions = [...this.recentCaptions, ...fresh.slice(0, 1)].slice(-REMEMBERED_CAPTIONS);
        this.forceUpdate();
      }

      private renderHeart(styleName: 'heart1' | 'heart2', outputRange: [number, number]): ReactNode {
        const scale = this.beat.interpolate({ inputRange: [0, 1], outputRange });
        return (
          <Animated.View style={[this.style('layer'), { transform: [{ scale }] }]}>
            <Icon icon="heart" style={this.style(styleName)} />
          </Animated.View>
        );
      }

      override render(): ReactNode {
        const caption = this.recentCaptions.at(-1);
        return (
          <View style={this.style('container')} role="progressbar" aria-label={caption} testID="heart-loading">
            <View style={this.style('hearts')}>
              {this.renderHeart('heart1', [0.75, 1])}
              {this.renderHeart('heart2', [1, 0.75])}
            </View>
            <AdvancedText style={this.style('caption')}>{caption}</AdvancedText>
          </View>
        );
      }
    },
);
