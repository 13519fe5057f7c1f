import { Fragment, type ReactNode } from 'react';
import type { AccessibilityProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { toNumber } from '#/core/utils/values';
import type { Style, StyleValue } from '#/framework/theme/style';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { LayoutContainer } from '#/ui/toolkit/layout/layout-container/layout-container';
import type {
  BarDirection,
  ButtonBarButton,
  ButtonBarPress,
  ButtonBarProps,
  ButtonPart,
  ButtonPlace,
  ButtonRenderArgs,
} from './button-bar-props';
import { buttonBarStyles } from './button-bar-styles';
import { getStartingToggles, getTogglesAfterPress, isToggled, type ToggledStates } from './toggles';

export type { ButtonBarButton, ButtonBarPress, ButtonBarProps, ButtonRenderArgs };

const OUTER_CORNERS = {
  horizontal: { first: ['TopLeft', 'BottomLeft'], last: ['TopRight', 'BottomRight'] },
  vertical: { first: ['TopLeft', 'TopRight'], last: ['BottomLeft', 'BottomRight'] },
} as const;

function getToggleRole({ button, toggled }: ButtonRenderArgs): AccessibilityProps {
  if (button.toggleable) return { role: 'switch', 'aria-checked': toggled };
  return button.group ? { role: 'radio', 'aria-checked': toggled } : {};
}

/** Buttons joined into one control. They toggle in groups, by themselves, or not at all. */
export const ButtonBar = componentFactory(
  'ButtonBar',
  ({ Parent }) =>
    class ButtonBar extends Parent {
      declare readonly props: ButtonBarProps;
      static resolvableProps = ['buttons'] as const;
      override styleSheet = buttonBarStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ toggledStates: ToggledStates }>({ toggledStates: {} }),
        };
      }

      onPropUpdated_buttons(buttons: readonly ButtonBarButton[]): void {
        this.setState({ toggledStates: getStartingToggles(buttons) });
      }

      isButtonToggled(place: ButtonPlace): boolean {
        return isToggled(this.getState('toggledStates'), place);
      }

      /** False when one of the callbacks refused. */
      async onButtonPress(
        button: ButtonBarButton,
        buttonIndex: number,
        event?: PressRecord,
      ): Promise<false | undefined> {
        const press = { event, button, buttonIndex };
        if ((await button.onPress?.call(this, press)) === false) return false;
        if ((await this.callProvidedCallback('onButtonPress', press)) === false) return false;
        this.setState(({ toggledStates }) => ({ toggledStates: getTogglesAfterPress(toggledStates, press) }));
        return undefined;
      }

      getDirection(): BarDirection {
        return this.props.direction ?? 'horizontal';
      }

      private isCaptionedRow(): boolean {
        return Boolean(this.props.showCaptions) && this.getDirection() === 'horizontal';
      }

      getContainerStyle(): Style {
        const names = this.generateStyleNames(this.getDirection(), 'container');
        return this.style(names, this.isCaptionedRow() && 'captionedRow', this.props.style);
      }

      /** Follows the bar's own corners, inside its border. */
      getRadiusStyle(end: 'first' | 'last'): StyleValue {
        const direction = this.getDirection();
        const containerStyle = this.getContainerStyle();
        if (this.props.calculateButtonRadiusStyle) {
          const args = { direction, containerStyle, first: end === 'first' };
          return this.callProvidedCallback('calculateButtonRadiusStyle', args, this);
        }
        // Its ends may stand anywhere once it wraps; the bar clips them to its corners.
        if (this.isCaptionedRow()) return null;
        const general = containerStyle.borderRadius ?? this.styleProp('DEFAULT_CONTAINER_BORDER_RADIUS');
        return OUTER_CORNERS[direction][end].map((corner) => {
          const name = `border${corner}Radius` as const;
          return { [name]: Math.max(0, toNumber(containerStyle[name] ?? general) - 1) };
        });
      }

      /** What the owner adds to a part of a button, weakest first. */
      getOwnerStyle({ button, isFirst, isLast, toggled }: ButtonRenderArgs, part: ButtonPart): StyleValue {
        const { props } = this;
        const takesColor = part === 'Icon' || part === 'Caption';
        return [
          props[`button${part}Style`],
          isFirst && props[`firstButton${part}Style`],
          isLast && props[`lastButton${part}Style`],
          takesColor && button.color ? { color: button.color } : null,
          toggled && [props[`toggledButton${part}Style`], button[`toggledButton${part}Style`]],
        ];
      }

      renderButton(args: ButtonRenderArgs): ReactNode {
        const { button, buttonIndex, direction, flags } = args;
        const { showIcons, showCaptions, disabled } = this.props;
        return (
          <Button
            {...getToggleRole(args)}
            theme={button.theme ?? 'white'}
            leftIcon={showIcons === false ? undefined : button.icon}
            caption={showCaptions ? button.caption : undefined}
            tooltip={button.tooltip ?? button.caption}
            disabled={disabled || button.disabled}
            eventID={button.eventID}
            testID={button.testID}
            style={this.style(
              this.generateStyleNames(direction, 'buttonContainer', flags),
              this.isCaptionedRow() && 'captionedRowButton',
              this.getOwnerStyle(args, ''),
            )}
            internalContainerStyle={this.style(
              args.buttonNames,
              showCaptions && 'buttonWithCaption',
              this.getOwnerStyle(args, 'Container'),
              args.firstButtonRadiusStyle,
              args.lastButtonRadiusStyle,
            )}
            iconStyle={this.style(args.buttonIconNames, this.getOwnerStyle(args, 'Icon'))}
            iconContainerStyle={this.style(args.buttonIconContainerNames, this.getOwnerStyle(args, 'IconContainer'))}
            captionStyle={this.style(args.buttonCaptionNames, this.getOwnerStyle(args, 'Caption'))}
            onPress={(event) => this.onButtonPress(button, buttonIndex, event)}
          />
        );
      }

      _renderButton(button: ButtonBarButton, buttonIndex: number): ReactNode {
        const direction = this.getDirection();
        const toggled = this.isButtonToggled({ button, buttonIndex });
        const isFirst = buttonIndex === 0;
        const isLast = buttonIndex === this.props.buttons.length - 1;
        const namesOf = (part: string) => this.generateStyleNames(direction, part, { toggled });
        const args: ButtonRenderArgs = {
          button,
          buttonIndex,
          direction,
          flags: { toggled },
          toggled,
          isFirst,
          isLast,
          firstButtonRadiusStyle: isFirst ? this.getRadiusStyle('first') : null,
          lastButtonRadiusStyle: isLast ? this.getRadiusStyle('last') : null,
          buttonNames: namesOf('button'),
          buttonIconNames: namesOf('buttonIcon'),
          buttonIconContainerNames: namesOf('buttonIconContainer'),
          buttonCaptionNames: namesOf('buttonCaption'),
        };
        const element = this.props.renderButton
          ? this.callProvidedCallback('renderButton', args, this)
          : this.renderButton(args);
        return element ? <Fragment key={buttonIndex}>{element}</Fragment> : null;
      }

      override render(children?: ReactNode): ReactNode {
        const { buttons, spacing = 1, spacerStyle, testID } = this.props;
        const direction = this.getDirection();
        return (
          <LayoutContainer
            direction={direction}
            spacing={spacing}
            spacerStyle={this.style(this.generateStyleNames(direction, 'spacer'), spacerStyle)}
            style={this.getContainerStyle()}
            testID={testID}
          >
            {buttons.map((button, index) => this._renderButton(button, index))}
            {this.getChildren(children)}
          </LayoutContainer>
        );
      }
    },
);
