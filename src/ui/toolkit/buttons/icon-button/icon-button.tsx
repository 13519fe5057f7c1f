import type { ReactNode } from 'react';
import { type GestureResponderEvent, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { getComponentTestID } from '#/core/utils/test-id';
import type { Style, StyleValue } from '#/framework/theme/style';
import {
  getTouchableHostProps,
  type PressRecord,
  Touchable,
  type TouchableHostProps,
} from '#/ui/toolkit/buttons/touchable/touchable';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { getIconLabel } from '#/ui/toolkit/pictures/icon/icon-label';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { iconButtonStyles } from './icon-button-styles';

const SMALLEST_TOUCH_TARGET = 44;

export interface IconButtonProps extends BaseProps, TouchableHostProps {
  icon: IconProps['icon'];
  /** Shown under the icon. Without one, name the button with `aria-label` or `tooltip`. */
  caption?: string | null;
  tooltip?: string;
  /** The name of its presses in analytics. */
  eventID?: string;
  /** Not waited for. Answering false lets the event travel on. */
  onPress?: (press: PressRecord) => unknown;
  disabled?: boolean;
  /** The icon's font size. */
  size?: number;
  /** The "active" colours apply while the button is pressed. */
  activeColor?: string;
  inactiveColor?: string;
  activeBackgroundColor?: string;
  inactiveBackgroundColor?: string;
  captionColor?: string;
  activeOpacity?: number;
  /** The width of a border around the icon. */
  border?: number;
  /** Puts the icon in a circle of this radius. */
  radius?: number;
  /** For the touchable; `style` is for the box inside it. */
  containerStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
  iconStyle?: StyleValue;
  captionStyle?: StyleValue;
}

/** A pressable icon with an optional caption under it. */
export const IconButton = componentFactory(
  'IconButton',
  ({ Parent }) =>
    class IconButton extends Parent {
      declare readonly props: IconButtonProps;
      override styleSheet = iconButtonStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isActive: false }) };
      }

      onPress(event?: GestureResponderEvent): void {
        if (this.props.disabled) return;
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: this.props.eventID, targetType: 'button' });
        this.triggerUserInteraction();
        this.runHandler(() => {
          const result = this.props.onPress?.call(this, { event });
          if (result !== false) event?.stopPropagation?.();
          return result;
        });
      }

      onShowUnderlay(): void {
        if (!this.props.disabled) this.setState({ isActive: true });
      }

      onHideUnderlay(): void {
        this.setState({ isActive: false });
      }

      getIconBoxStyle(borderColor: string): Style {
        const { border, radius, activeBackgroundColor, inactiveBackgroundColor, iconContainerStyle } = this.props;
        const backgroundColor = this.getState('isActive') ? activeBackgroundColor : inactiveBackgroundColor;
        return this.style(
          'iconContainer',
          { backgroundColor: backgroundColor ?? 'transparent' },
          border ? { borderWidth: border, borderColor } : null,
          radius ? { width: 2 * radius, height: 2 * radius, borderRadius: radius } : null,
          iconContainerStyle,
        );
      }

      override render(): ReactNode {
        const { icon, caption, tooltip, accessibilityLabel, disabled, radius, captionColor } = this.props;
        const mainColor = this.styleProp('MAIN_COLOR');
        const {
          activeColor = mainColor,
          inactiveColor = mainColor,
          size = this.styleProp('DEFAULT_ICON_SIZE'),
          activeOpacity = this.styleProp('DEFAULT_ACTIVE_OPACITY'),
        } = this.props;
        const boxSize = (radius ? 2 * radius : size) + 2 * this.styleProp('INNER_SPACING');
        const color = this.getState('isActive') ? activeColor : inactiveColor;

        return (
          <Touchable
            aria-label={accessibilityLabel ?? (caption || tooltip || getIconLabel(this.getCurrentLocale(), icon))}
            hitSlop={Math.max(0, (SMALLEST_TOUCH_TARGET - boxSize) / 2)}
            {...getTouchableHostProps(this.props)}
            ref={this.captureReference('_rootView')}
            testID={getComponentTestID('button', this.props)}
            activeOpacity={activeOpacity}
            disabled={disabled}
            style={this.style(this.props.containerStyle)}
            onPress={this.onPress}
            onPressIn={this.onShowUnderlay}
            onPressOut={this.onHideUnderlay}
          >
            <View style={this.style('internalContainer', this.props.style)}>
              <Icon
                icon={icon}
                style={this.style('icon', { color, fontSize: size }, this.props.iconStyle)}
                containerStyle={this.getIconBoxStyle(inactiveColor)}
              />
              {caption ? (
                <AdvancedText
                  style={this.style('caption', { color: captionColor ?? inactiveColor }, this.props.captionStyle)}
                >
                  {caption}
                </AdvancedText>
              ) : null}
            </View>
          </Touchable>
        );
      }
    },
);
