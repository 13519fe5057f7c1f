import type { ReactNode } from 'react';
import { Animated, type LayoutChangeEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { type DateInput, type Dayjs, dayjs } from '#/core/dates/dayjs';
import { inLanguage } from '#/core/dates/written-dates';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { scrollableDateSelectorStyles } from './scrollable-date-selector-styles';

const MOVE_DURATION = 250;
const STRIP_MARGIN = 40;
/** Three bubbles are in view; the others are ready to slide in. */
const DRAWN_OFFSETS = [-4, -3, -2, -1, 0, 1, 2, 3, 4];

export interface ScrollableDateSelectorProps extends BaseProps {
  /** A day before today counts as today. */
  date?: DateInput;
  /** `byArrows` is false for a change of the property. */
  onChange?: (day: Dayjs, byArrows: boolean) => unknown;
}

/** Days are counted from today. */
const toDay = (index: number) => dayjs().add(index, 'day').startOf('day');
const toIndex = (date: DateInput) => Math.max(0, dayjs(date).hour(12).diff(toDay(0), 'day') || 0);

/** A strip of days with the selected one in its middle, moved by the arrows at its ends. */
export const ScrollableDateSelector = componentFactory(
  'ScrollableDateSelector',
  ({ Parent }) =>
    class ScrollableDateSelector extends Parent {
      declare readonly props: ScrollableDateSelectorProps;
      override styleSheet = scrollableDateSelectorStyles;
      /** The index of the day in the middle, with fractions while the strip moves. */
      private readonly position = new Animated.Value(0);

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ index: 0, width: 0 }) };
      }

      override componentUnmounting(): void {
        this.position.stopAnimation();
        super.componentUnmounting();
      }

      onPropUpdated_date(date: DateInput): void {
        const index = toIndex(date);
        if (index === this.getState('index')) return;
        this.setState({ index });
        this.position.setValue(index);
        this.delay(() => this.callProvidedCallback('onChange', toDay(index), false), 0, 'notice');
      }

      onLayout({ nativeEvent }: LayoutChangeEvent): void {
        this.setState({ width: nativeEvent.layout.width });
      }

      /** The host hears of the day once the strip has arrived there. */
      private step(days: number): unknown {
        const index = this.getState('index') + days;
        if (index < 0) return this.callProvidedCallback('onChange', toDay(0), true);
        this.setState({ index });
        const easing = this.styleProp('DEFAULT_ANIMATION_EASING');
        Animated.timing(this.position, {
          toValue: index,
          duration: MOVE_DURATION,
          easing,
          useNativeDriver: false,
        }).start();
        return this.delay(() => this.callProvidedCallback('onChange', toDay(index), true), MOVE_DURATION, 'notice');
      }

      private renderCaptions(index: number, filled: boolean): ReactNode {
        const day = toDay(index);
        const style = this.style('caption', filled && 'filledCaption');
        return (
          <>
            <AdvancedText style={style}>
              {index === 0 ? this.langTerm('today') : inLanguage(this.getCurrentLocale(), day).format('ddd')}
            </AdvancedText>
            <AdvancedText style={style}>{this.writeDate(day, 'dayAndMonth')}</AdvancedText>
          </>
        );
      }

      private renderBubble(index: number, size: number): ReactNode {
        const spacing = size * this.styleProp('SPACING_RATIO');
        const smallest = this.styleProp('MIN_BUBBLE_SIZE_RATIO');
        /** A value for when the middle lies `reach` days before this one, on it, and as far after it. */
        const around = (reach: number, outputRange: number[], extrapolate: 'clamp' | 'extend' = 'clamp') =>
          this.position.interpolate({ inputRange: [index - reach, index, index + reach], outputRange, extrapolate });
        const transform = [
          { translateX: around(1, [spacing, 0, -spacing], 'extend') },
          { scale: around(1.5, [smallest, 1, smallest]) },
        ];
        const place = { left: (this.getState('width') - size) / 2, width: size, height: size, transform };
        return (
          <Animated.View
            key={index}
            aria-hidden={index !== this.getState('index')}
            style={[this.style('bubble'), place]}
          >
            <View style={this.style('circle')}>{this.renderCaptions(index, false)}</View>
            <Animated.View
              aria-hidden
              style={[this.style('circle', 'filledCircle'), { opacity: around(0.5, [0, 1, 0]) }]}
            >
              {this.renderCaptions(index, true)}
            </Animated.View>
          </Animated.View>
        );
      }

      private renderArrow(days: -1 | 1): ReactNode {
        return (
          <IconButton
            eventID={days < 0 ? 'previousDay' : 'nextDay'}
            icon={days < 0 ? 'chevron-left' : 'chevron-right'}
            aria-label={this.langTerm(days < 0 ? 'previous_day' : 'next_day')}
            size={this.styleProp('BUTTON_ICON_SIZE')}
            containerStyle={this.style('arrow')}
            onPress={() => this.step(days)}
          />
        );
      }

      override render(): ReactNode {
        const { index, width } = this.getState();
        const size = Math.max(width - STRIP_MARGIN, 0) / 3;
        const drawn = DRAWN_OFFSETS.map((offset) => index + offset).filter((day) => day >= -1 && size > 0);
        return (
          <View style={this.style('container', this.props.style)} testID={this.props.testID}>
            {this.renderArrow(-1)}
            <View aria-live="polite" style={this.style('strip', { height: size })} onLayout={this.onLayout}>
              {drawn.map((day) => this.renderBubble(day, size))}
            </View>
            {this.renderArrow(1)}
          </View>
        );
      }
    },
);
