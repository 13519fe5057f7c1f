import { createRef, type ReactNode } from 'react';
import { type AccessibilityActionEvent, type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getComponentTestID } from '#/core/utils/test-id';
import { toNumber } from '#/core/utils/values';
import { clamp } from '#/framework/clamp';
import type { StyleValue } from '#/framework/theme/style';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { sliderFieldStyles } from './slider-styles';

const ANALYTICS_DELAY = 1000;
const STEP_ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];

export interface SliderFieldProps extends FieldProps<number> {
  min: number;
  max: number;
  /** For the two buttons; dragging does not round. */
  step?: number;
  /** The name of its changes in analytics. */
  eventID?: string;
  sliderInputWrapperStyle?: StyleValue;
}

/** A knob on a bar, between a button that steps down and one that steps up. */
export const SliderField = componentFactory(
  'SliderField',
  ({ Parent }) =>
    class SliderField extends Parent {
      declare readonly props: SliderFieldProps;
      override styleSheet = sliderFieldStyles;
      private readonly bar = createRef<View>();
      /** Where the bar lies on the page, known only during a drag. */
      private barPlace: { left: number; width: number } | undefined;

      override canReceiveFocus(): boolean {
        return false;
      }

      private isMovable(): boolean {
        return !this.isFlagDisabled() && !this.props.viewOnly;
      }

      private clamp(value: number): number {
        return clamp(value, this.props.min, this.props.max);
      }

      onZoom(direction: 1 | -1): void {
        if (!this.isMovable()) return;
        const current = toNumber(this.value());
        // Rounded, or three steps of 0.1 would store 0.30000000000000004.
        const next = this.clamp(Number((current + direction * (this.props.step || 1)).toFixed(10)));
        if (next !== current) this.value(next, { userInitiated: true });
      }

      onZoomIn(): void {
        this.onZoom(1);
      }

      onZoomOut(): void {
        this.onZoom(-1);
      }

      onAccessibilityAction({ nativeEvent }: AccessibilityActionEvent): void {
        this.onZoom(nativeEvent.actionName === 'increment' ? 1 : -1);
      }

      /** Answering true keeps the scroll view around it from taking the gesture. */
      onDragStart(): true {
        this.bar.current?.measure((_x, _y, width, _height, left) => {
          this.barPlace = { left, width };
        });
        return true;
      }

      onDragMove({ nativeEvent }: GestureResponderEvent): void {
        if (!this.barPlace?.width || !this.isMovable()) return;
        const { min, max } = this.props;
        const share = (nativeEvent.pageX - this.barPlace.left) / this.barPlace.width;
        this.value(this.clamp(min + (max - min) * share), { userInitiated: true });
      }

      onDragEnd(): void {
        this.barPlace = undefined;
      }

      override onChange(value: unknown, event?: unknown): unknown {
        const changed = { action: 'changed', actionTarget: this.props.eventID, targetType: 'slider' };
        this.delay(() => this.triggerAnalyticsEvent(changed), ANALYTICS_DELAY, 'analytics');
        return super.onChange(value, event);
      }

      private renderStepButton(icon: 'zoom-in' | 'zoom-out', onPress: () => void): ReactNode {
        return (
          <IconButton
            icon={icon}
            eventID={icon}
            size={this.styleProp('ICON_SIZE_SMALL')}
            inactiveColor={this.styleProp(this.isMovable() ? 'GREY04_COLOR' : 'GREY03_COLOR')}
            hitSlop={this.styleProp('DEFAULT_HIT_SLOP') / 2}
            containerStyle={this.style('stepButton')}
            disabled={!this.isMovable()}
            onPress={onPress}
          />
        );
      }

      private renderBar(): ReactNode {
        const { min, max } = this.props;
        const value = this.clamp(toNumber(this.value()));
        const position = `${(100 * (value - min)) / (max - min) || 0}%` as const;
        const disabled = this.isFlagDisabled();
        return (
          <View
            ref={this.bar}
            accessible
            role="slider"
            aria-label={this.getCaptionText()}
            aria-disabled={!this.isMovable()}
            aria-valuemin={min}
            aria-valuemax={max}
            aria-valuenow={value}
            accessibilityActions={STEP_ACTIONS}
            testID={getComponentTestID('input', this.props)}
            style={this.style('barArea')}
            onAccessibilityAction={this.onAccessibilityAction}
            onMoveShouldSetResponder={this.isMovable}
            onResponderGrant={this.onDragStart}
            onResponderMove={this.onDragMove}
            onResponderTerminationRequest={() => false}
            onResponderRelease={this.onDragEnd}
            onResponderTerminate={this.onDragEnd}
          >
            <View style={this.style('bar')}>
              <View style={this.style('filledBar', disabled && 'filledBarDisabled', { width: position })} />
            </View>
            <View style={this.style('knob', disabled && 'knobDisabled', { left: position })} />
          </View>
        );
      }

      override render(): ReactNode {
        return super.render(
          <View style={this.style('inputArea', this.props.sliderInputWrapperStyle)}>
            {this.renderStepButton('zoom-out', this.onZoomOut)}
            {this.renderBar()}
            {this.renderStepButton('zoom-in', this.onZoomIn)}
          </View>,
        );
      }
    },
  Field,
);
