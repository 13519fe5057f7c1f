import { createRef, type ReactNode } from 'react';
import { Animated, type GestureResponderEvent, type LayoutChangeEvent, Platform, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { moveZoom, type Point, UNZOOMED, type Zoom } from './zoom';

export interface PhotoViewProps extends BaseProps {
  uri: string;
  maximumScale: number;
  label?: string;
}

interface Grip {
  fingers: number;
  middle: Point;
  /** Between the two fingers; 0 for one. */
  spread: number;
}

const DOUBLE_TAP_MS = 300;
const DOUBLE_TAP_SCALE = 2.5;
const TAP_TOLERANCE = 10;

/** A browser would zoom the whole page instead. */
const KEEP_GESTURES: object = Platform.OS === 'web' ? { touchAction: 'none' } : {};

const claim = () => true;
const refuse = () => false;

/** A picture fitted into its box. Two fingers or a double tap zoom it, and one finger moves it. */
export const PhotoView = componentFactory(
  'PhotoView',
  ({ Parent }) =>
    class PhotoView extends Parent {
      declare readonly props: PhotoViewProps;
      private readonly box = createRef<View>();
      private readonly scale = new Animated.Value(1);
      private readonly shift = new Animated.ValueXY();
      private frame = { left: 0, top: 0, width: 0, height: 0 };
      private zoom: Zoom = UNZOOMED;
      private grip: Grip | undefined;
      private travelled = 0;
      private lastTapAt = 0;

      onLayout({ nativeEvent: { layout } }: LayoutChangeEvent): void {
        this.frame = { ...this.frame, width: layout.width, height: layout.height };
        this.box.current?.measureInWindow((left, top) => {
          this.frame = { ...this.frame, left, top };
        });
        this.show(UNZOOMED);
      }

      private show(zoom: Zoom): void {
        this.zoom = zoom;
        this.scale.setValue(zoom.scale);
        this.shift.setValue({ x: zoom.x, y: zoom.y });
      }

      private move(factor: number, from: Point, to: Point): void {
        this.show(moveZoom(this.zoom, factor, from, to, { ...this.frame, maximumScale: this.props.maximumScale }));
      }

      private readGrip({ nativeEvent }: GestureResponderEvent): Grip {
        const { left, top, width, height } = this.frame;
        const [first = nativeEvent, second = first] = nativeEvent.touches;
        return {
          fingers: nativeEvent.touches.length,
          middle: {
            x: (first.pageX + second.pageX - width) / 2 - left,
            y: (first.pageY + second.pageY - height) / 2 - top,
          },
          spread: Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY),
        };
      }

      onGrant(event: GestureResponderEvent): void {
        this.grip = this.readGrip(event);
        this.travelled = 0;
      }

      onMove(event: GestureResponderEvent): void {
        const [from, to] = [this.grip, this.readGrip(event)];
        this.grip = to;
        // A finger that comes or goes shifts the middle, which is no movement of the hand.
        if (from?.fingers !== to.fingers) return;
        this.travelled += Math.hypot(to.middle.x - from.middle.x, to.middle.y - from.middle.y, to.spread - from.spread);
        this.move(from.spread ? to.spread / from.spread : 1, from.middle, to.middle);
      }

      onRelease(): void {
        const spot = this.travelled < TAP_TOLERANCE ? this.grip?.middle : undefined;
        const isSecondTap = Date.now() - this.lastTapAt < DOUBLE_TAP_MS;
        this.lastTapAt = spot && !isSecondTap ? Date.now() : 0;
        if (!spot || !isSecondTap) return;
        if (this.zoom.scale > 1) this.show(UNZOOMED);
        else this.move(DOUBLE_TAP_SCALE, spot, spot);
      }

      override render(): ReactNode {
        const { uri, label, style, testID } = this.props;
        const transform = [...this.shift.getTranslateTransform(), { scale: this.scale }];
        return (
          <View
            ref={this.box}
            accessible
            role="img"
            aria-label={label}
            testID={testID}
            style={this.style({ overflow: 'hidden', userSelect: 'none' }, KEEP_GESTURES, style)}
            onLayout={this.onLayout}
            onStartShouldSetResponder={claim}
            onResponderTerminationRequest={refuse}
            onResponderGrant={this.onGrant}
            onResponderMove={this.onMove}
            onResponderRelease={this.onRelease}
          >
            <Animated.Image source={{ uri }} resizeMode="contain" style={{ flex: 1, transform }} />
          </View>
        );
      }
    },
);
