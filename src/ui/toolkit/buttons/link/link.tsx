import { Children, type ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { Focusable, type FocusableProps } from '#/component/focusable';
import { getComponentTestID } from '#/core/utils/test-id';
import type { Style, StyleValue } from '#/framework/theme/style';
import type { PlacementProps } from '#/ui/toolkit/buttons/navigation-buttons/placement-props';
import { getTouchableHostProps, Touchable, type TouchableHostProps } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { wrapBareText } from '#/ui/toolkit/text/advanced-text/bare-text';
import { linkStyles } from './link-styles';

export interface LinkProps extends ComponentProps, PlacementProps, FocusableProps, TouchableHostProps {
  /** Shown when there are no children. */
  caption?: string | null;
  theme?: 'default' | 'white' | 'dark' | 'cancel' | 'error';
  /** The name of its presses in analytics. */
  eventID?: string;
  onPress?: (event?: GestureResponderEvent) => unknown;
  disabled?: boolean;
  /** Draws a piece of running text instead of a box. */
  raw?: boolean;
  textStyle?: StyleValue;
  wrapperStyle?: StyleValue;
}

/** A pressable text. */
export const Link = componentFactory(
  'Link',
  ({ Parent }) =>
    class Link extends Parent {
      declare readonly props: LinkProps;
      override styleSheet = linkStyles;

      onPress(event?: GestureResponderEvent): unknown {
        if (this.props.disabled) return undefined;
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: this.props.eventID, targetType: 'link' });
        return this.props.onPress?.call(this, event);
      }

      onTouchablePress(event: GestureResponderEvent): void {
        this.runHandler(() => this.onPress(event));
      }

      override canReceiveFocus(): boolean {
        return !this.props.raw;
      }

      getTextStyle(): Style {
        return this.style(this.generateStyleNames(this.props.theme ?? 'default', 'linkText'), this.props.textStyle);
      }

      override render(children?: ReactNode): ReactNode {
        const { caption, raw, disabled, style, wrapperStyle } = this.props;
        const parts = Children.toArray(this.getChildren(children)).filter((part) => part !== '');
        const isText = parts.every((part) => typeof part !== 'object');
        const content = isText ? (parts.join('') || caption || '').trim() : parts;
        const shared = {
          role: 'link',
          ...getTouchableHostProps(this.props),
          testID: getComponentTestID('button', this.props),
          disabled,
          onPress: this.onTouchablePress,
        } as const;

        if (raw) {
          return (
            <AdvancedText {...shared} aria-disabled={disabled} style={this.getTextStyle()}>
              {content}
            </AdvancedText>
          );
        }
        return (
          <Touchable
            hitSlop={this.styleProp('LINK_HIT_SLOP')}
            {...shared}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('linkWrapper', style, wrapperStyle)}
          >
            {wrapBareText(content, this.getTextStyle())}
          </Touchable>
        );
      }
    },
  { mixins: [Focusable] },
);
